namespace Kelvar.Desktop.Commands;

/// <summary>Reads the game's content as it is written and tells what is wrong with it.</summary>
internal sealed class ContentCommand : Command
{
    private const string Check = "check";

    /// <summary>Every check there is.</summary>
    private static readonly IContentCheck[] Checks = [new DatabaseCheck(), new TemplateCheck(), new LookCheck(), new TextCheck()];

    public override string Name => "content";

    public override string Help => """
          check            finds mistakes in the content: unknown names, missing pieces, traps
          --folder FOLDER  the content to read (content)
        """;

    public override int Run(Arguments arguments)
    {
        var word = arguments.TakeWord();
        var folder = arguments.TakeText("--folder") ?? "content";
        arguments.ExpectNoMore();
        if (word != Check)
        {
            throw new UsageException("Say what to do with the content: ./play content check.");
        }

        if (!Directory.Exists(folder))
        {
            throw new UsageException($"There is no folder \"{folder}\".");
        }

        var mistakes = 0;
        foreach (var check in Checks)
        {
            var found = check.FindMistakes(folder).ToList();
            found.ForEach(Console.WriteLine);
            Console.WriteLine($"{check.What}: {(found.Count == 0 ? "good" : $"{found.Count} mistakes")}");
            mistakes += found.Count;
        }

        return mistakes == 0 ? 0 : 1;
    }
}
