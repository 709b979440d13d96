/*
 * Chooses a command by the first argument, runs it with the remaining ones and turns the outcome
 * into an exit code. Main attaches the parent terminal before anything is written, then wraps Run
 * and reports expected errors on the error stream. Run handles --help itself and otherwise passes
 * the command's own result back.
 */
using Kelvar.Engine;
using Kelvar.Desktop.Commands;

namespace Kelvar.Desktop;

/// <summary>The front door: finds the command that the first word names and reports its mistakes in one line.</summary>
internal static class Program
{
    private const int Failed = 1;
    private const int WrongUsage = 2;

    private static readonly Command[] Commands =
    [
        new PlayCommand(),
        new GalleryCommand(),
        new HarnessCommand(),
        new ContentCommand(),
        new SimulateCommand(),
        new ServeCommand(),
    ];

    /// <summary>What to type to start the program as it was started now. It is "dotnet" that runs it for ./play.</summary>
    public static string Name { get; } = Environment.ProcessPath is { } path && Path.GetFileNameWithoutExtension(path) != "dotnet"
        ? Path.Combine(".", Path.GetRelativePath(Environment.CurrentDirectory, path))
        : "./play";

    private static int Main(string[] args)
    {
        ParentTerminal.Attach();
        try
        {
            return Run(args);
        }
        catch (UsageException mistake)
        {
            Console.Error.WriteLine($"{mistake.Message} ({Name} --help lists all options)");
            return WrongUsage;
        }
        catch (Exception error) when (error is UserErrorException or IOException or UnauthorizedAccessException)
        {
            // Only these kinds are reported by their message alone; any other exception leaves
            // Main unhandled.
            Console.Error.WriteLine(error.Message);
            return Failed;
        }
    }

    private static int Run(string[] args)
    {
        if (args.Contains("--help"))
        {
            PrintHelp();
            return 0;
        }

        // For "serve --port 80" the name is "serve" and the command gets the rest; without words
        // or with a leading option the name is empty, and all arguments go to the command whose
        // Name is empty.
        var name = args.Length > 0 && !args[0].StartsWith('-') ? args[0] : "";
        var command = Commands.FirstOrDefault(command => command.Name == name)
            ?? throw new UsageException($"There is no command \"{name}\".");
        return command.Run(new Arguments(name == "" ? args : args[1..]));
    }

    private static void PrintHelp()
    {
        foreach (var command in Commands)
        {
            // TrimEnd removes the space that an empty command name would leave.
            Console.WriteLine($"{Name} {command.Name}".TrimEnd());
            Console.WriteLine(command.Help);
            Console.WriteLine();
        }
    }
}
