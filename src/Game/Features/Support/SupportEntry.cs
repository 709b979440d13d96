using Kelvar.Engine;

namespace Kelvar;

/// <summary>A heading with a text below it: a message and its sender, or a question that unfolds its answer.</summary>
public sealed partial class SupportEntry : Component
{
    [Authored] private Label _heading;
    [Authored] private Label _body;

    public void Show(string heading, string body) => (_heading.Text, _body.Text) = (heading, body);

    public void Fold() => _body.GameObject.Active = !_body.GameObject.Active;
}
