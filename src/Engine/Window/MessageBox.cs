using SDL;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>Says something in a box of the system, which needs neither the program's window nor its content.</summary>
public static unsafe class MessageBox
{
    private const int LongestLine = 80;

    /// <summary>Waits until it is closed. Where there is no screen nothing happens.</summary>
    public static void Show(string title, string text) => SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_WARNING, title, Wrap(text), null);

    /// <summary>Not every system breaks the lines itself.</summary>
    private static string Wrap(string text) => text.Split(' ').Aggregate((lines, word) =>
        $"{lines}{(lines.Length - lines.LastIndexOf('\n') + word.Length > LongestLine ? '\n' : ' ')}{word}");
}
