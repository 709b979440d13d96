/*
 * Parses each animation and throws a ContentException with the reader's problem and its line when
 * that fails; otherwise the file's bytes go on unchanged under its own name.
 */
using Kelvar.Engine;

namespace Kelvar.ContentBuilder;

/// <summary>Animations. They are checked here and stored as they were written.</summary>
public sealed class AnimationKind : FileByFileKind
{
    public override string Folder => "animations";

    protected override int Version => 1;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        if (AnimationReader.TryRead(file.Text, file.Name, out var problem) is null)
        {
            throw new ContentException(file, problem!.What, problem.Line);
        }

        yield return (file.Name, file.Bytes);
    }
}
