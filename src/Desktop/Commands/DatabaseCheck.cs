namespace Kelvar.Desktop.Commands;

/// <summary>Checks the databases and options of the game.</summary>
internal sealed class DatabaseCheck : IContentCheck
{
    public string What => "databases and their texts";

    public IEnumerable<string> FindMistakes(CheckedFolder folder) => folder.Renamed.Select(static entry => entry.Mistake).Concat(folder.DataMistakes);
}
