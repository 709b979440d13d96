using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>A record that exists once, such as the game configuration. Several files can fill different fields of it.</summary>
public sealed class OptionsSection(string name, Func<ContentDraft, IRecord> record) : Section
{
    public override string Name => name;

    public override void Read(DataNode entries, ContentDraft draft) => RecordBinder.Fill(record(draft), entries);

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft) => throw new NotSupportedException();
}
