namespace Kelvar.Desktop.Commands;

/// <summary>Knows from many words which letters follow each other, and so how odd another one looks. Compounds and endings of known words look familiar.</summary>
internal sealed class LetterHabits
{
    /// <summary>Letters before another one that tell what to expect.</summary>
    private const int Memory = 4;

    private const double AnyLetter = 1.0 / 32;

    private readonly Dictionary<string, Followers> _followers = [];
    private readonly Dictionary<string, Followers>.AlternateLookup<ReadOnlySpan<char>> _found;

    public LetterHabits(IEnumerable<string> words)
    {
        _found = _followers.GetAlternateLookup<ReadOnlySpan<char>>();
        foreach (var word in words)
        {
            Count(word, 1);
        }
    }

    /// <summary>How unexpected a word is to somebody who knows all others, as the logarithm of its rarity.</summary>
    public double OddityOf(string word)
    {
        Count(word, -1);
        var (spelt, oddity) = ($" {word} ", 0.0);
        for (var at = 1; at < spelt.Length; at++)
        {
            var likely = AnyLetter;
            for (var length = 0; length <= Math.Min(Memory, at) && _found.TryGetValue(spelt.AsSpan(at - length, length), out var followers) && followers.Sum > 0; length++)
            {
                likely = (followers.Letters.GetValueOrDefault(spelt[at]) + (followers.Kinds * likely)) / (followers.Sum + followers.Kinds);
            }

            oddity -= Math.Log(likely);
        }

        Count(word, 1);
        return oddity;
    }

    private void Count(string word, int change)
    {
        var spelt = $" {word} ";
        for (var at = 1; at < spelt.Length; at++)
        {
            for (var length = 0; length <= Math.Min(Memory, at); length++)
            {
                var before = spelt.AsSpan(at - length, length);
                if (!_found.TryGetValue(before, out var followers))
                {
                    _found[before] = followers = new();
                }

                followers.Count(spelt[at], change);
            }
        }
    }

    /// <summary>What comes after some letters.</summary>
    private sealed class Followers
    {
        public Dictionary<char, int> Letters { get; } = [];

        public int Sum { get; private set; }

        public int Kinds { get; private set; }

        public void Count(char letter, int change)
        {
            var before = Letters.GetValueOrDefault(letter);
            Letters[letter] = before + change;
            Sum += change;
            Kinds += Math.Sign(before + change) - Math.Sign(before);
        }
    }
}
