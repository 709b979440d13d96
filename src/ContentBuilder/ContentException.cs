namespace Kelvar.ContentBuilder;

/// <summary>Mistakes in content files, each told in the form that build tools turn into a link: "file(line): error CONTENT: what".</summary>
public sealed class ContentException : Exception
{
    public ContentException(SourceFile file, string what, int line = 1)
        : base($"{file.Path}({line}): error CONTENT: {what}")
    {
    }

    private ContentException(IEnumerable<string> mistakes)
        : base(string.Join('\n', mistakes.Distinct()))
    {
    }

    public IEnumerable<string> Mistakes => Message.Split('\n');

    /// <summary>Does the work for each thing, so that the mistakes in all of them are told at once.</summary>
    public static void ForEach<T>(IEnumerable<T> things, Action<T> work) => Throw([.. things.Select(thing => Try(() => work(thing)))]);

    /// <summary>The same, side by side.</summary>
    public static void InParallel(int count, Action<int> work)
    {
        var mistakes = new ContentException?[count];
        Parallel.For(0, count, at => mistakes[at] = Try(() => work(at)));
        Throw(mistakes);
    }

    private static ContentException? Try(Action work)
    {
        try
        {
            work();
            return null;
        }
        catch (ContentException mistake)
        {
            return mistake;
        }
    }

    private static void Throw(IReadOnlyList<ContentException?> mistakes)
    {
        if (mistakes.Any(static mistake => mistake is not null))
        {
            throw new ContentException(mistakes.OfType<ContentException>().SelectMany(static mistake => mistake.Mistakes));
        }
    }
}
