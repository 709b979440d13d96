using Kelvar.Engine;

namespace Kelvar;

/// <summary>The face on the card of a player's dragon. It blinks, and shows for a moment what happens to the dragon.</summary>
public sealed partial class BattlePortrait : Component
{
    public const string Fierce = "fierce";
    public const string Hurt = "hurt";

    private const string Calm = "rest";
    private const string Weary = "weary";
    private const string Shut = "shut";
    private const float Blink = 0.13f;

    /// <summary>How much of its growth a face needs to be seen fully beyond its frame.</summary>
    private const float GrowthToLeanOut = 0.12f;

    [Authored] private Picture _picture;

    /// <summary>Lies upon the picture, outside of what cuts that.</summary>
    [Authored] private Picture? _head;

    private PuppetModel? _figure;
    private string _shown = "";
    private float _timeLeft;

    /// <summary>How it looks while nothing happens.</summary>
    public bool IsWeary { get; set; }

    public void Show(PuppetModel figure)
    {
        _figure = figure;
        foreach (var face in new[] { Fierce, Hurt, Weary, Shut })
        {
            Sprites.Prepare(figure.GetPortrait(face));
        }

        if (_head is not null)
        {
            _head.Art = figure.GetHead(Fierce);
            Sprites.Prepare(_head.Art);
        }

        Rest();
    }

    /// <summary>Makes a face for some seconds.</summary>
    public void Pull(string face, float seconds)
    {
        _timeLeft = seconds;
        Set(face);
    }

    protected override void OnFrame()
    {
        var hasRecovered = _shown == Weary && !IsWeary;
        if (_figure is null || ((_timeLeft -= FrameTime.DeltaTime) > 0 && !hasRecovered))
        {
            return;
        }

        if (_shown == Calm)
        {
            Pull(Shut, Blink);
        }
        else
        {
            Rest();
        }
    }

    /// <summary>Whoever bites leans out of the card as far as its face has grown, and doesn't withdraw all at once.</summary>
    protected override void OnLaidOut()
    {
        const float secondsToWithdraw = 0.12f;
        if (_head is null)
        {
            return;
        }

        var (face, head) = (_picture.Transform, _head.Transform);
        var growth = Math.Clamp((face.LocalScale.X - 1) / GrowthToLeanOut, 0, 1);
        _head.Color = Color.White.WithAlpha(_shown == Fierce ? growth : Math.Clamp(_head.Color.A - (FrameTime.DeltaTime / secondsToWithdraw), 0, growth));
        (head.LocalScale, head.LocalRotation, head.Position) = (face.LocalScale, face.LocalRotation, face.Position);
    }

    private void Rest() => Pull(IsWeary ? Weary : Calm, 2 + (4 * Chance.Dice.NextSingle()));

    private void Set(string face)
    {
        if (_shown != face && _figure is not null)
        {
            (_shown, _picture.Art) = (face, _figure.GetPortrait(face));
        }
    }
}
