/*
 * Reads an entry into one record through RecordBinder, gives it an id, lets a subclass derive
 * further values in Complete and then adds it to the draft.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Entries that are one record each, written field by field.</summary>
public class RecordSection<TDatabase, TRecord>(string name) : Section
    where TDatabase : EcsDatabase<TDatabase>
    where TRecord : class, IComponent, new()
{
    public override string Name => name;

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var record = RecordBinder.Bind<TRecord>(value);
        var id = RecordBinder.FieldsOf(typeof(TRecord)).FirstOrDefault(field => field.Name == "Id");
        // Just a null Id takes the entry's name; one written in the file stays. This comes before
        // Complete, so overrides find the Id set.
        id?.SetValue(record, id.GetValue(record) ?? name);
        Complete(record, name, value, draft);
        draft.Add<TDatabase>(place, name, record);
    }

    /// <summary>Fills in what follows from the rest.</summary>
    protected virtual void Complete(TRecord record, string name, DataNode value, ContentDraft draft)
    {
    }
}
