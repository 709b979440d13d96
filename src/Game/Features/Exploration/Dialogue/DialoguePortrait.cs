using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>One of the two people of a dialogue, with the face of the last line that was hers, and a blink now and then.</summary>
public sealed partial class DialoguePortrait : Component
{
    private const float BlinkSeconds = 0.12f;
    private const float LeastBetweenBlinks = 3;
    private const float MostBetweenBlinks = 5;

    [Authored] private GameObject _figure;
    [Authored] private Picture _body;
    [Authored] private Picture _face;

    private CharacterAsset? _character;
    private Sprite? _openEyes;
    private Sprite? _closedEyes;
    private float _untilBlink;

    public void Show(CharacterAsset character, Mood mood)
    {
        if (character != _character)
        {
            // Shown anew, the figure plays its entrance.
            Hide();
            (_character, _untilBlink) = (character, NextPause());
            (_body.Art, _closedEyes) = (character.Body.LoadSync() ?? character.CharacterSprite.LoadSync(), character.Blink.LoadSync());
            _figure.Active = true;
        }

        _face.Art = _openEyes = character.GetFace(mood).LoadSync();
        if (_closedEyes != null)
        {
            Sprites.Prepare(_closedEyes);
        }
    }

    public void Hide() => (_character, _figure.Active) = (null, false);

    protected override void OnLateFrame()
    {
        _untilBlink = _untilBlink < -BlinkSeconds ? NextPause() : _untilBlink - FrameTime.DeltaTime;
        (_face.Art, _face.Color) = (_untilBlink < 0 ? _closedEyes : _openEyes, _body.Color);
    }

    private static float NextPause() => float.Lerp(LeastBetweenBlinks, MostBetweenBlinks, Random.Shared.NextSingle());
}
