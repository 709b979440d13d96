using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Somebody's face in the mood of his last line. The mouth moves as he begins to speak, and the eyes blink now and then.</summary>
public sealed partial class PersonFace : Component
{
    /// <summary>Of a portrait in full size.</summary>
    public const float FullWidth = 720;

    private const float SyllableSeconds = 0.11f;
    private const int Syllables = 6;
    private const float BlinkSeconds = 0.12f;
    private const float LeastBetweenBlinks = 2.2f;
    private const float MostBetweenBlinks = 4.5f;

    [Authored] private Picture _picture;

    private Sprite? _still;
    private Sprite? _speaking;
    private Sprite? _blinking;
    private float _spokenFor;
    private float _untilBlink;

    public void Show(CharacterAsset person, Mood mood, bool speaks = true)
    {
        var face = person.GetFace(mood);
        _picture.Art = _still = face.Still.LoadSync();
        _speaking = face.Speaking.LoadSync() ?? _still;
        _blinking = face.Blinking.LoadSync() ?? _still;
        (_spokenFor, _untilBlink) = (speaks ? 0 : float.MaxValue, NextPause());
        Prepare(_speaking);
        Prepare(_blinking);
    }

    protected override void OnLateFrame()
    {
        _spokenFor += FrameTime.DeltaTime;
        _untilBlink = _untilBlink < -BlinkSeconds ? NextPause() : _untilBlink - FrameTime.DeltaTime;
        var syllable = _spokenFor / SyllableSeconds;
        _picture.Art = syllable < Syllables * 2 ? ((int)syllable % 2 == 0 ? _speaking : _still) : _untilBlink < 0 ? _blinking : _still;
    }

    /// <summary>Drawn only as it is needed, it would hold up the first word.</summary>
    private void Prepare(Sprite? sprite)
    {
        if (sprite != null)
        {
            Sprites.Prepare(sprite, _picture.Transform.Size.X / FullWidth);
        }
    }

    private static float NextPause() => float.Lerp(LeastBetweenBlinks, MostBetweenBlinks, Chance.Dice.NextSingle());
}
