namespace Kelvar.Data;

/// <summary>The face with which a line is spoken. A line's text key ends in it, as in "dial_x_2_worried"; any other line is calm.</summary>
public enum Mood
{
    Calm,
    Happy,
    Worried,
    Stern,
}
