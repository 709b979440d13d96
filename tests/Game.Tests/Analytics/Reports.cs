using System.Text.Json.Nodes;

namespace Kelvar.Game.Tests.Analytics;

/// <summary>The journal of the running game, read as somebody would who opens the file.</summary>
internal static class Reports
{
    private const int Envelope = 5;

    public static List<JsonNode> All => [.. File.ReadLines(Journal.OfThisDevice().FilePath).Select(line => JsonNode.Parse(line)!)];

    /// <summary>The properties of each event of that name.</summary>
    public static List<JsonObject> Events(string name) => [.. All.Where(line => (string?)line["event"] == name).Select(line => line["properties"]!.AsObject())];

    /// <summary>The value that the property has had last; none when it was never set.</summary>
    public static JsonNode? UserProperty(string name) => All.Select(line => line["user_properties"]?[name]).LastOrDefault(value => value != null);

    /// <summary>The events that an action brings about, each as its name and its own properties.</summary>
    public static string Of(Action action)
    {
        var before = All.Count;
        action();
        return string.Join('\n',
            from line in All.Skip(before)
            where line["event"] != null
            select $"{line["event"]}: {string.Join(' ', line["properties"]!.AsObject().Skip(Envelope).Select(property => $"{property.Key}={property.Value}"))}");
    }
}
