namespace Kelvar.ContentBuilder.Data;

/// <summary>One kind of entry in the data files. The name of the section stands above its entries.</summary>
public abstract class Section
{
    /// <summary>Names the entry that completes all others.</summary>
    public const string Defaults = "default";

    private const string Model = "like";

    /// <summary>As it stands in the files.</summary>
    public abstract string Name { get; }

    /// <summary>
    /// Reads the entries of one file. What "default" says holds for all of them; an entry that is "like" another one takes over
    /// what it doesn't say itself.
    /// </summary>
    public virtual void Read(DataNode entries, ContentDraft draft)
    {
        var defaults = entries.Field(Defaults);
        ContentException.ForEach(
            entries.Fields.Where(entry => entry.Name.Text != Defaults),
            entry => ReadEntry(entry.Name, entry.Name.RequireText(), Complete(entry.Value, entries, 0).Over(defaults), draft));
    }

    protected abstract void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft);

    private static DataNode Complete(DataNode value, DataNode entries, int depth)
    {
        if (value.Field(Model) is not { } model)
        {
            return value;
        }

        var other = entries.Field(model.RequireText()) ?? throw model.Mistake($"There is no \"{model.Text}\" in this section of the file.");
        return depth < 10
            ? value.Without(Model).Over(Complete(other, entries, depth + 1))
            : throw model.Mistake("These entries are like each other in a circle.");
    }
}
