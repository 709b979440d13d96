using System.Runtime.InteropServices;

namespace Kelvar.Desktop;

/// <summary>
/// On Windows the game is a program without a terminal, as a double-click would else open one beside it. Whoever starts it from a
/// terminal still reads there what it says.
/// </summary>
internal static class ParentTerminal
{
    private const int OfParent = -1;

    public static void Attach()
    {
        if (OperatingSystem.IsWindows())
        {
            AttachConsole(OfParent);
        }
    }

    [DllImport("kernel32")]
    private static extern bool AttachConsole(int process);
}
