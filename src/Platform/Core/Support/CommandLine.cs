using System.Collections;

namespace Ombrel.Support;

/// <summary>
/// The options of a command line such as "-hostName example -verbose": each name with the word after it, or with
/// none. Other words are ignored; the last of several equal options counts.
/// </summary>
public sealed class CommandLine : IEnumerable<KeyValuePair<string, string?>>
{
    private readonly OrderedDictionary<string, string?> _args = new(StringComparer.Ordinal);

    /// <summary>The options with which the program was started.</summary>
    public static CommandLine Global { get; } = new(Environment.GetCommandLineArgs());

    public CommandLine(IReadOnlyList<string?>? args)
    {
        string? pending = null;
        foreach (var argument in args ?? [])
        {
            var isName = argument is ['-', ..];
            if (pending is not null)
            {
                _args[pending] = isName ? null : argument ?? "";
            }

            pending = isName ? argument![1..] : null;
        }

        if (pending is not null)
        {
            _args[pending] = null;
        }
    }

    /// <summary>Whether the option is there. Its value is none when no word follows it.</summary>
    public bool TryGetArgument(string name, out string? value) => _args.TryGetValue(name, out value);

    public string? GetArgumentOrDefault(string name, string? @default) => TryGetArgument(name, out var value) ? value : @default;

    public IEnumerator<KeyValuePair<string, string?>> GetEnumerator() => _args.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
