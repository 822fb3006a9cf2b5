#include "engine/net/http.h"
#include "engine/base/text.h"
#include <algorithm>
#include <cmath>
#include <curl/curl.h>
#include <filesystem>
#include <fstream>

namespace engine {

constexpr std::size_t MAX_IN_MEMORY = 64 << 20;          // bytes of an answer
constexpr curl_off_t LARGEST_FILE = curl_off_t(2) << 30; // bytes
constexpr long MAX_REDIRECTS = 8;
constexpr long SLOWEST_FILE = 500; // bytes a second; a slower download would take days, and is cancelled

struct Http::Transfer {
    Transfer(HttpRequest asked, Callback<const HttpAnswer&> onDone)
        : request(std::move(asked)), onDone(std::move(onDone)) {}
    ~Transfer() {
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
        if (file.is_open()) RemovePart();
    }

    std::string Check() const;
    void Prepare();
    bool IsWaitedFor() const { return isForNobody || answer.use_count() > 1 || onDone; }
    bool IsForFile() const { return !request.file.empty() && StatusNow() < 300; }
    long StatusNow() const {
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        return status;
    }
    void RemovePart() {
        file.close();
        std::error_code ignored;
        std::filesystem::remove(part, ignored);
    }
    void KeepFile();

    static std::size_t TakeBody(const char* bytes, std::size_t, std::size_t count, void* self);
    static std::size_t TakeHeader(const char* bytes, std::size_t, std::size_t count, void* self);

    HttpRequest request;
    Callback<const HttpAnswer&> onDone;
    std::shared_ptr<HttpAnswer> answer = std::make_shared<HttpAnswer>();
    CURL* handle = curl_easy_init();
    curl_slist* headers = nullptr;
    std::ofstream file;
    std::string part;    // temporary file of a download
    std::string refusal; // why the request can't be sent, or ""
    bool isNew = true;
    // True if the sender never wanted the answer. Such a request isn't cancelled, although nobody waits for it.
    bool isForNobody = !onDone && request.file.empty();
};

// ---- the request

static bool IsOneLine(const std::string& text) {
    return text.find_first_of(std::string_view("\r\n\0", 3)) == text.npos;
}

std::string Http::Transfer::Check() const {
    if (request.method != "GET" && request.method != "POST" && request.method != "PUT")
        return "unknown method " + request.method;
    for (const auto& [name, value] : request.headers)
        if (name.empty() || name.find(':') != name.npos || !IsOneLine(name) || !IsOneLine(value))
            return "a header can't be sent";
    return IsOneLine(request.address) ? "" : "the address can't be read";
}

void Http::Transfer::Prepare() {
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
    const auto addHeader = [this](const std::string& line) { headers = curl_slist_append(headers, line.c_str()); };
    set(CURLOPT_URL, request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, request.headers.empty() ? 1L : 0L);
    set(CURLOPT_MAXREDIRS, MAX_REDIRECTS);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L); // cancelling doesn't wait for a DNS lookup to time out
    set(CURLOPT_MAXFILESIZE_LARGE, LARGEST_FILE);
    // Connects to this machine directly, even if everything else uses a proxy.
    if (request.address.starts_with("http://127.0.0.1")) set(CURLOPT_NOPROXY, "127.0.0.1");

    for (const auto& [name, value] : request.headers) addHeader(value.empty() ? name + ";" : name + ": " + value);
    if (request.method != "GET" || !request.body.empty()) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.c_str());
        set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        const auto isType = [](const auto& header) { return ToLower(header.first) == "content-type"; };
        // A header without a value removes libcurl's default. Without "Expect" the body is sent immediately.
        if (std::ranges::none_of(request.headers, isType)) addHeader("Content-Type:");
        addHeader("Expect:");
    }
    set(CURLOPT_HTTPHEADER, headers);

    const float seconds = std::max(request.timeout, 0.001f);
    set(CURLOPT_CONNECTTIMEOUT_MS, long(std::ceil(seconds * 1000)));
    if (request.file.empty()) set(CURLOPT_TIMEOUT_MS, long(std::ceil(seconds * 1000)));
    else {
        set(CURLOPT_LOW_SPEED_LIMIT, SLOWEST_FILE);
        set(CURLOPT_LOW_SPEED_TIME, long(std::ceil(seconds)));
    }

    set(CURLOPT_WRITEFUNCTION, &TakeBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    set(CURLOPT_HEADERDATA, this);
}

// ---- the answer

std::size_t Http::Transfer::TakeBody(const char* bytes, std::size_t, std::size_t count, void* self) {
    Transfer& transfer = *static_cast<Transfer*>(self);
    std::string& body = transfer.answer->body;
    if (!transfer.IsForFile()) {
        if (body.size() + count > MAX_IN_MEMORY) return 0;
        body.append(bytes, count);
        return count;
    }
    if (!transfer.file.is_open()) transfer.file.open(transfer.part, std::ios::binary | std::ios::trunc);
    const bool isKept =
        transfer.file.write(bytes, std::streamsize(count)) && curl_off_t(transfer.file.tellp()) <= LARGEST_FILE;
    return isKept ? count : 0;
}

std::size_t Http::Transfer::TakeHeader(const char* bytes, std::size_t, std::size_t count, void* self) {
    auto& headers = static_cast<Transfer*>(self)->answer->headers;
    const std::string_view line(bytes, count);
    const std::size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) headers.clear(); // the headers so far were those of a redirect
    else if (colon != line.npos) headers.emplace_back(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
    return count;
}

// Renames a finished download. An empty response makes an empty file.
void Http::Transfer::KeepFile() {
    if (!file.is_open()) file.open(part, std::ios::binary | std::ios::trunc);
    file.close();
    std::error_code fault;
    if (file) std::filesystem::rename(part, request.file, fault);
    if (file && !fault) return;
    answer->outcome = HttpOutcome::Failed;
    answer->failure = "the file can't be written";
    RemovePart();
}

void Http::Finish(Transfer& transfer, int result) {
    HttpAnswer& answer = *transfer.answer;
    answer.status = int(transfer.StatusNow());
    if (!transfer.refusal.empty() || result != CURLE_OK) {
        answer.outcome = HttpOutcome::Failed;
        answer.failure = transfer.refusal.empty() ? curl_easy_strerror(CURLcode(result)) : transfer.refusal;
        answer.body.clear();
    } else if (answer.status >= 300) {
        answer.outcome = HttpOutcome::Refused;
        answer.failure = "status " + std::to_string(answer.status);
    } else {
        answer.outcome = HttpOutcome::Answered;
        answer.progress = 1;
        if (!transfer.request.file.empty()) transfer.KeepFile();
    }
}

// ---- all requests

Http::Http() {
    static const CURLcode isSetUp = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)isSetUp;
    multi = curl_multi_init();
}

Http::~Http() {
    for (const auto& transfer : transfers) curl_multi_remove_handle(multi, transfer->handle);
    transfers.clear();
    curl_multi_cleanup(multi);
}

std::shared_ptr<const HttpAnswer> Http::Send(HttpRequest request, Callback<const HttpAnswer&> onDone) {
    ++sent;
    std::string part = request.file.empty() ? "" : request.file + ".part";
    const auto isTaken = [&](const auto& other) { return !part.empty() && other->part == part; };
    while (std::ranges::any_of(transfers, isTaken)) part += '+'; // another request downloads to the same file
    transfers.push_back(std::make_unique<Transfer>(std::move(request), std::move(onDone)));
    Transfer& transfer = *transfers.back();
    transfer.part = std::move(part);
    transfer.refusal = transfer.Check();
    if (transfer.refusal.empty()) {
        transfer.Prepare();
        curl_multi_add_handle(multi, transfer.handle);
    }
    return transfer.answer;
}

void Http::Step(int patience) {
    std::erase_if(transfers, [this](const auto& transfer) {
        if (std::exchange(transfer->isNew, false)) transfer->isForNobody &= transfer->answer.use_count() == 1;
        if (transfer->IsWaitedFor()) return false;
        curl_multi_remove_handle(multi, transfer->handle);
        return true;
    });
    if (transfers.empty()) return;

    int running = 0;
    curl_multi_perform(multi, &running);
    if (patience > 0 && running > 0) {
        curl_multi_poll(multi, nullptr, 0, patience, nullptr);
        curl_multi_perform(multi, &running);
    }
    for (const auto& transfer : transfers) {
        if (!transfer->refusal.empty()) Finish(*transfer, 0);
        curl_off_t length = 0, received = 0;
        curl_easy_getinfo(transfer->handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
        curl_easy_getinfo(transfer->handle, CURLINFO_SIZE_DOWNLOAD_T, &received);
        if (length > 0) transfer->answer->progress = float(double(received) / double(length));
    }
    for (int left = 0; const CURLMsg* message = curl_multi_info_read(multi, &left);) {
        const CURLcode result = message->data.result;
        const auto transfer =
            std::ranges::find(transfers, message->easy_handle, [](const auto& t) { return t->handle; });
        curl_multi_remove_handle(multi, message->easy_handle);
        Finish(**transfer, result);
    }

    // Calls onDone only after `transfers` is up to date, because it may send new requests.
    std::vector<std::unique_ptr<Transfer>> done;
    for (auto& transfer : transfers)
        if (transfer->answer->IsDone()) done.push_back(std::move(transfer));
    std::erase(transfers, nullptr);
    for (const auto& transfer : done) transfer->onDone(*transfer->answer);
}

std::string UrlEncode(std::string_view text) {
    std::string escaped;
    for (const unsigned char c : text) {
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
                             std::string_view("-._~").find(char(c)) != std::string_view::npos;
        if (isPlain) escaped += char(c);
        else
            for (const char digit : {'%', "0123456789ABCDEF"[c / 16], "0123456789ABCDEF"[c % 16]}) escaped += digit;
    }
    return escaped;
}

std::string UrlDecode(std::string_view escaped) {
    std::string plain;
    for (std::size_t i = 0; i < escaped.size(); ++i) {
        const auto digits = escaped.substr(i + 1, 2);
        const bool isEscape = escaped[i] == '%' && digits.size() == 2 && isxdigit(std::uint8_t(digits[0])) &&
                              isxdigit(std::uint8_t(digits[1]));
        plain += isEscape ? char(std::stoi(std::string(digits), nullptr, 16)) : escaped[i] == '+' ? ' ' : escaped[i];
        if (isEscape) i += 2;
    }
    return plain;
}

}
