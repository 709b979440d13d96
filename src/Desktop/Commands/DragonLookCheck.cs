/*
 * Compares the dragons in the compiled databases with the names of the look files and gives a
 * message for each dragon that has none.
 */
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Dragons;
using Kelvar.Data;

namespace Kelvar.Desktop.Commands;

/// <summary>Every kind of dragon in the databases has a look of its own.</summary>
internal sealed class DragonLookCheck : IContentCheck
{
    public string What => "looks of the dragons";

    public IEnumerable<string> FindMistakes(string contentFolder)
    {
        var looks = ContentBuild.FilesOf(contentFolder, new DragonKind()).Select(file => file.Name).ToHashSet();
        // A dragon for which GetLookId gives null is sought by its own id, and the message names
        // the file by that id in either case.
        return DataCompiler.Compile(ContentBuild.FilesOf(contentFolder, new DataKind())).Content.Dragons.GetTable<DragonData>()
            .Where(dragon => !looks.Contains(WorldAlphaUtil.GetLookId(dragon.Id) ?? dragon.Id!))
            .Select(dragon => $"{contentFolder}/dragons/{dragon.Id}.xml(1): There is no such file, so the dragon looks like the stand-in. Write what it looks like.");
    }
}
