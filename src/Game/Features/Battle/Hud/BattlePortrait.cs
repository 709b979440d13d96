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

    [Authored] private Picture _picture;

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

    private void Rest() => Pull(IsWeary ? Weary : Calm, 2 + (4 * Chance.Dice.NextSingle()));

    private void Set(string face)
    {
        if (_shown != face && _figure is not null)
        {
            (_shown, _picture.Art) = (face, _figure.GetPortrait(face));
        }
    }
}
