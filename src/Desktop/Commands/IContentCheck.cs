namespace Kelvar.Desktop.Commands;

/// <summary>One part of "content check", such as that of the databases.</summary>
internal interface IContentCheck
{
    /// <summary>What was checked, for the summary: "databases".</summary>
    string What { get; }

    /// <summary>One line for each mistake, beginning with its file.</summary>
    IEnumerable<string> FindMistakes(CheckedFolder folder);
}
