namespace Kelvar.Engine;

/// <summary>Catches the pointer and draws nothing.</summary>
[Element("touch")]
public sealed partial class NonDrawingGraphic : Graphic
{
    public override void Draw(Painter painter)
    {
    }
}
