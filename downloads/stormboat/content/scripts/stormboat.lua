-- Camera effects of "Slow Boat at Sea". The game reads at which beat each function is called, and the stage reacts.
function onBeatHit()
    if curBeat == 40 or curBeat == 72 or curBeat == 120 then
        cameraShake('camGame', 0.06, 0.8)
    end
    if curBeat == 104 then
        doTweenZoom('fog', 'camGame', 1.15, 4, 'sineInOut')
    end
    if curBeat == 120 then
        doTweenZoom('clear', 'camGame', 1, 0.4, 'sineOut')
    end
end
