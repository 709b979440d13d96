using System.Globalization;

namespace Kelvar.Desktop.Commands;

/// <summary>The words after the command. Each option is taken once; what is left at the end was not understood.</summary>
internal sealed class Arguments(IEnumerable<string> words)
{
    private readonly List<string> _words = [.. words];

    /// <summary>Takes an option without a value and tells whether it was there.</summary>
    public bool Has(string option) => _words.Contains(option);

    public bool TakeFlag(string option) => _words.Remove(option);

    /// <summary>Takes an option with its value; null when it is absent.</summary>
    public string? TakeText(string option)
    {
        var at = _words.IndexOf(option);
        if (at < 0)
        {
            return null;
        }

        if (at + 1 == _words.Count)
        {
            throw new UsageException($"{option} needs a value.");
        }

        var value = _words[at + 1];
        _words.RemoveRange(at, 2);
        return value;
    }

    /// <summary>Takes an option with a whole number within the bounds; null when it is absent.</summary>
    public int? TakeNumber(string option, int smallest, int largest)
    {
        if (TakeText(option) is not { } text)
        {
            return null;
        }

        return int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
            && number >= smallest && number <= largest
            ? number
            : throw new UsageException($"{option} needs a whole number from {smallest} to {largest}, not \"{text}\".");
    }

    /// <summary>Takes the next word that is no option, such as the "check" of "content check"; null when there is none.</summary>
    public string? TakeWord()
    {
        if (_words.Count == 0 || _words[0].StartsWith('-'))
        {
            return null;
        }

        var word = _words[0];
        _words.RemoveAt(0);
        return word;
    }

    /// <summary>Ends the reading: a word that nobody took is a mistake.</summary>
    public void ExpectNoMore()
    {
        if (_words.Count > 0)
        {
            throw new UsageException($"\"{_words[0]}\" is not an option here.");
        }
    }
}
