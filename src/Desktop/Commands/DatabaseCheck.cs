using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Data.Checks;

namespace Kelvar.Desktop.Commands;

/// <summary>Checks the databases and options of the game.</summary>
internal sealed class DatabaseCheck : IContentCheck
{
    public string What => "databases and their texts";

    public IEnumerable<string> FindMistakes(string contentFolder) =>
        DataCheck.Run(ContentBuild.FilesOf(contentFolder, new DataKind()), new Surroundings(contentFolder));
}
