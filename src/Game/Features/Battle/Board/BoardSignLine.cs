using Kelvar.Engine;

namespace Kelvar;

/// <summary>What one of several things on a gem looks like, what it does, and for how long.</summary>
public sealed partial class BoardSignLine : Component
{
    [Authored] private Picture _gem;
    [Authored] private Picture _mark;
    [Authored] private Label _text;
    [Authored] private GameObject _duration;
    [Authored] private Label _moves;

    public void Show(BoardSign sign)
    {
        (_gem.Art, _mark.Art, _text.Text) = (sign.Gem, sign.Mark, sign.Text);
        _mark.GameObject.Active = sign.Mark is not null;
        _duration.Active = sign.Moves is not null;
        _moves.Text = Numbers.Write(sign.Moves ?? 0);
    }
}
