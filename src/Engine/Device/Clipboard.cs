namespace Kelvar.Engine;

/// <summary>Text that is carried between programs. The window connects it to the system's; without one it works within the program.</summary>
public static class Clipboard
{
    private static string _text = "";

    public static Func<string> Read { get; set; } = () => _text;

    public static Action<string> Write { get; set; } = text => _text = text;
}
