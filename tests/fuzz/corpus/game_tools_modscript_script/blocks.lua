function onStepHit()
    if curStep == 16 or curStep == 32 then
        cameraShake('camGame', '0.01', '0.2')
    elseif curStep >= 64 and curStep < 128 then
        doTweenZoom('z', 'camGame', 1.3, 0.5, 'quadOut')
    end
    if curStep % 8 == 0 then
        triggerEvent('Change Character', 'hero', 'rival')
    end
end
function onBeatHit()
    if curBeat % 4 == 1 or curBeat % 6 == 2 then
        setTextString('sung', 'la la')
        doTweenAlpha('a', 'hero', 0, 1)
    end
end
