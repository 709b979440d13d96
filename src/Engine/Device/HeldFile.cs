namespace Kelvar.Engine;

/// <summary>Virus scanners and backups hold a file for a moment, in which some systems let nobody else read, replace or delete it.</summary>
public static class HeldFile
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    /// <summary>What the systems answer when another program holds a file: Windows for sharing and locks, then Linux and macOS.</summary>
    private static readonly int[] Answers = OperatingSystem.IsWindows() ? [32, 33] : OperatingSystem.IsMacOS() ? [35] : [11];

    /// <summary>Whether somebody else holds the file. Its content is as good as ever then. Windows often only says that access is denied.</summary>
    public static bool IsCause(Exception error) =>
        error is UnauthorizedAccessException ? OperatingSystem.IsWindows() : error is IOException && Answers.Contains(error.HResult & 0xFFFF);

    /// <summary>Tries again until the file is free. One that stays held fails in the end as it did at first.</summary>
    public static T WaitFor<T>(Func<T> act)
    {
        var done = default(T);
        return SpinWait.SpinUntil(() => Try(() => done = act()), Patience) ? done! : act();
    }

    public static void WaitFor(Action act) => WaitFor(() =>
    {
        act();
        return true;
    });

    private static bool Try(Action act)
    {
        try
        {
            act();
            return true;
        }
        catch (Exception error) when (IsCause(error))
        {
            return false;
        }
    }
}
