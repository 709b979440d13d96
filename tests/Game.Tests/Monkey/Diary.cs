using System.Text.RegularExpressions;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>What the monkey did, where it has been and what it found. Each finding is told once, with the acts that led to it.</summary>
/// <param name="tell">Writes something down.</param>
/// <param name="describeWayBack">Gives the command that does the same again, from the number of taps.</param>
internal sealed partial class Diary(Action<string> tell, Func<int, string> describeWayBack)
{
    private const int ActsTold = 20;
    private const int TroublesTold = 8;

    private readonly Queue<string> _lastActs = [];

    /// <summary>What led to where the way home begins, which may be long.</summary>
    private List<string> _actsBefore = [];
    private readonly List<string> _troubles = [];
    private readonly Dictionary<string, int> _timesFound = [];
    private readonly Dictionary<string, int> _places = [];

    public int Taps { get; private set; }

    public List<string> Faults { get; } = [];

    [GeneratedRegex(@"\d+")]
    private static partial Regex Numbers { get; }

    private string LastTroubles => $"  Troubles so far: {string.Join(", ", _troubles.TakeLast(TroublesTold))}";

    public void NoteTap(string place, string act)
    {
        _actsBefore.Clear();
        _places[place] = _places.GetValueOrDefault(place) + 1;
        Note($"{++Taps} in {place}: {act}");
    }

    public void Note(string happening)
    {
        _lastActs.Enqueue(happening);
        if (_lastActs.Count > ActsTold)
        {
            _lastActs.Dequeue();
        }
    }

    public void NoteWayHome()
    {
        _actsBefore = [.. _lastActs];
        _lastActs.Clear();
        Note("it wants to go home");
    }

    /// <summary>What has happened to the game, which may show much later.</summary>
    public void NoteTrouble(string trouble)
    {
        _troubles.Add($"{trouble} (after tap {Taps})");
        Note(trouble);
    }

    /// <param name="describeScreen">Is asked only for a fault that is new.</param>
    public void Fault(string what, Func<string> describeScreen)
    {
        if (IsNew(what))
        {
            Faults.Add($"after tap {Taps}: {Headline(what)}");
            tell($"FAULT {what}\n{describeScreen()}\n  {string.Join("\n  ", _actsBefore.Concat(_lastActs))}\n{LastTroubles}\n  Again: {describeWayBack(Taps)}");
        }
    }

    /// <summary>For what may be in order, such as a refusal by the server.</summary>
    public void Remark(string what)
    {
        if (IsNew(what))
        {
            tell($"Remark: {what}\n  {string.Join("\n  ", _lastActs.TakeLast(4))}\n{LastTroubles}");
        }
    }

    public void SumUp()
    {
        tell($"{Taps} taps in {_places.Count} places: {string.Join(", ", _places.OrderByDescending(place => place.Value).Select(place => $"{place.Key} {place.Value}"))}");
        foreach (var (what, times) in _timesFound.Where(found => found.Value > 1))
        {
            tell($"{times} times: {what}");
        }
    }

    private static string Headline(string what) => what.Split('\n')[0];

    private bool IsNew(string what)
    {
        var kind = Numbers.Replace(Headline(what), number => number.Length == 3 ? number.Value : "#");
        return (_timesFound[kind] = _timesFound.GetValueOrDefault(kind) + 1) == 1;
    }
}
