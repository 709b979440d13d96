namespace Kelvar.Desktop.Commands;

/// <summary>One thing the program can be asked to do, such as "gallery" or "simulate".</summary>
internal abstract class Command
{
    /// <summary>The first word on the command line; empty for the game itself.</summary>
    public abstract string Name { get; }

    /// <summary>Its options, as --help shows them.</summary>
    public abstract string Help { get; }

    /// <summary>Does it and gives the exit code of the program.</summary>
    public abstract int Run(Arguments arguments);
}
