/*
 * Names the alignments; TextLayout measures sideways from the chosen edge or middle.
 */
namespace Kelvar.Engine;

public enum TextAlign
{
    Left,
    Center,
    Right,
}

public enum VerticalAlign
{
    Top,
    Middle,
    Bottom,
}
