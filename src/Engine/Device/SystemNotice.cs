using System.ComponentModel;
using System.Diagnostics;

namespace Kelvar.Engine;

/// <summary>Shows a short message outside of the window, with the means of the desktop.</summary>
public static class SystemNotice
{
    /// <summary>What shows a title and a text.</summary>
    public static Action<string, string> Shower { get; set; } = ShowOnDesktop;

    public static void Show(string title, string text) => Shower(title, text);

    /// <summary>The texts go as arguments of their own, so nothing in them is taken for a command.</summary>
    private static void ShowOnDesktop(string title, string text)
    {
        string[] command = OperatingSystem.IsMacOS()
            ? ["osascript", "-e", "on run argv", "-e", "display notification (item 2 of argv) with title (item 1 of argv)", "-e", "end run", "--", title, text]
            : ["notify-send", "--app-name", AppDomain.CurrentDomain.FriendlyName, "--", title, text];
        try
        {
            Process.Start(command[0], command[1..]).Dispose();
        }
        catch (Win32Exception)
        {
            Log.Info($"This system has no {command[0]} to say: {text}");
        }
    }
}
