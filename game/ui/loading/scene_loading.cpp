#include "game/ui/loading/scene_loading.h"
#include "engine/base/register.h"
#include "game/core/random_util.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/kept_object.h"

namespace turnsong {

SceneLoading& SceneLoading::Instance() {
    static Ref<SceneLoading> instance;
    return KeptFromTemplate(instance, "templates/SceneLoadingCanvas");
}

void SceneLoading::Wake() {
    if (loadingText) defaultFont = loadingText->style.font;
}

void SceneLoading::Switch(bool isShown) {
    for (const auto& part : {bg, content})
        if (part) part->SetActive(isShown);
    for (const auto& button : {btnSkip, btnLeave})
        if (button) button->SetActive(false);
}

void SceneLoading::StartLoading() {
    ending.Stop();
    progress.Begin();
    watch.Begin();
    isCustomText = false;
    if (loadingText) loadingText->text = progress.Text();
    if (loadingImage && !loadingSprites.empty()) loadingImage->picture = RandomUtil::PickRandom(loadingSprites);
    Switch(true);
}

void SceneLoading::Step() {
    if (!content || !content->IsActive()) return;
    progress.Step();
    const bool mayGoOn = (btnSkip && btnSkip->IsActive()) || (btnLeave && btnLeave->IsActive());
    if (!mayGoOn) watch.Step();
    if (!isCustomText && loadingText) loadingText->text = progress.Text();
}

void SceneLoading::ShowCustomLoadingText(const std::string& text) {
    isCustomText = true;
    watch.Begin();
    if (!loadingText) return;
    loadingText->text = text;
    loadingText->style.font = TextTranslator::Instance().GetFontByCurrentLanguage(defaultFont);
}

void SceneLoading::ShowCustomLoadingTextWithSkipButton(const std::string& text, Callback<> onSkip, bool ends) {
    ShowCustomLoadingText(text);
    OnSkip = std::move(onSkip);
    endOnSkip = ends;
    if (btnSkip) btnSkip->SetActive(true);
}

void SceneLoading::OfferToSkipDownload(const std::string& text, Callback<> then) {
    const auto ask = [this, then] {
        if (!CommonPopup::ins) return then();
        skipQuestion = Translate("Skip download data will be missing latest song or character data, are you sure?");
        CommonPopup::ins->AskBeforeLoss(skipQuestion, then);
    };
    ShowCustomLoadingTextWithSkipButton(text, {this, ask}, false);
}

void SceneLoading::OnClickSkip() {
    const Callback<> skip = OnSkip; // a copy, because the call may set a new OnSkip
    skip();
    if (endOnSkip) EndLoading();
}

void SceneLoading::OfferToLeave(Callback<> then) {
    onLeave = std::move(then);
    if (btnLeave) btnLeave->SetActive(true);
}

void SceneLoading::EndOfferToLeave() {
    if (btnLeave) btnLeave->SetActive(false);
}

void SceneLoading::OnClickLeave() {
    if (!btnLeave || !btnLeave->IsActiveInTree()) return;
    EndOfferToLeave();
    const Callback<> leave = onLeave;
    leave();
}

void SceneLoading::EndLoading() {
    OnSkip = onLeave = {}; // a click during the closing animation must not call them
    if (!skipQuestion.empty()) CommonPopup::ins->HideIfShowing(std::exchange(skipQuestion, ""));
    progress.End();
    ending.Stop();
    ending = StartRoutine(EndRoutine());
}

Routine SceneLoading::EndRoutine() {
    onHide.Invoke();
    if (!onHide.calls.empty()) LogInfo("On hide sceneloading");
    co_yield WaitRealSeconds(animTime);
    Switch(false);
}

REGISTER(SceneLoading)

}
