using YamlDotNet.Core;
using YamlDotNet.RepresentationModel;

namespace Kelvar.ContentBuilder.Data;

/// <summary>A place in a data file: a value, a list or named fields. Mistakes are reported with the line they stand on.</summary>
public sealed class DataNode(SourceFile file, YamlNode node)
{
    private readonly YamlNode _node = node;

    public SourceFile File { get; } = file;

    /// <summary>The value as text; null for a list or fields, and for an empty value.</summary>
    public string? Text => _node is YamlScalarNode { Value: { Length: > 0 } text } ? text : null;

    /// <summary>A value in quotes is a text, whatever it looks like.</summary>
    public bool IsQuoted => _node is YamlScalarNode { Style: ScalarStyle.SingleQuoted or ScalarStyle.DoubleQuoted };

    public bool IsList => _node is YamlSequenceNode;

    public bool HasFields => _node is YamlMappingNode;

    /// <summary>The elements of a list. A single value counts as a list of one, an empty one as none.</summary>
    public IEnumerable<DataNode> Elements => _node switch
    {
        YamlSequenceNode list => list.Children.Select(Inner),
        YamlScalarNode { Value: null or "" } => [],
        _ => [this],
    };

    public IEnumerable<(DataNode Name, DataNode Value)> Fields => _node switch
    {
        YamlMappingNode fields => fields.Children.Select(entry => (Inner(entry.Key), Inner(entry.Value))),
        YamlScalarNode { Value: null or "" } => [],
        _ => throw Mistake("Here belong named fields, such as \"name: value\"."),
    };

    public DataNode? Field(string name) => _node is YamlMappingNode fields
        && fields.Children.FirstOrDefault(field => IsNamed(field.Key, name)).Value is { } value
            ? Inner(value)
            : null;

    /// <summary>This place and all that is inside it, at any depth.</summary>
    public IEnumerable<DataNode> Within() =>
        (HasFields ? Fields.Select(static field => field.Value) : IsList ? Elements : []).SelectMany(static inner => inner.Within()).Prepend(this);

    /// <summary>These fields, completed by those of another place that are missing here.</summary>
    public DataNode Over(DataNode? below)
    {
        if (below?._node is not YamlMappingNode others || _node is not YamlMappingNode own)
        {
            return this;
        }

        var missing = others.Children.Where(other => !own.Children.Keys.Any(name => IsNamed(name, ((YamlScalarNode)other.Key).Value!)));
        var all = new YamlMappingNode(own.Children.Concat(missing));
        return new DataNode(File, all) { _line = Line };
    }

    /// <summary>The same place without some of its fields.</summary>
    public DataNode Without(params string[] names) => Where(key => !names.Any(name => IsNamed(key, name)));

    /// <summary>The same place with some of its fields only.</summary>
    public DataNode Only(params string[] names) => Where(key => names.Any(name => IsNamed(key, name)));

    /// <summary>The same place with short names replaced by full ones.</summary>
    public DataNode Spelled(IReadOnlyDictionary<string, string> fullNames) => _node is YamlMappingNode own
        ? new DataNode(File, new YamlMappingNode(own.Children.Select(entry => new KeyValuePair<YamlNode, YamlNode>(
            entry.Key is YamlScalarNode { Value: { } name } && fullNames.TryGetValue(name, out var full) ? new YamlScalarNode(full) : entry.Key,
            entry.Value))))
        { _line = Line }
        : this;

    public string RequireText() => Text ?? throw Mistake("A value is missing here.");

    public ContentException Mistake(string what) => new(File, what, Line);

    /// <summary>A mistake in an entry that begins here, told with the line that it speaks of.</summary>
    public ContentException MistakeWithin(string what) => new(File, what, SpokenOf.FindLine(File.Text, Line, what));

    private int? _line;

    private int Line => _line ?? (int)_node.Start.Line;

    private DataNode Where(Func<YamlNode, bool> isWanted) => _node is YamlMappingNode own
        ? new DataNode(File, new YamlMappingNode(own.Children.Where(entry => isWanted(entry.Key)))) { _line = Line }
        : this;

    private DataNode Inner(YamlNode inner) => new(File, inner);

    private static bool IsNamed(YamlNode key, string name) =>
        key is YamlScalarNode { Value: { } text } && text.Equals(name, StringComparison.OrdinalIgnoreCase);
}
