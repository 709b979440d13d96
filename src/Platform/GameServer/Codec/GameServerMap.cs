using System.Text.Encodings.Web;
using System.Text.Json;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.GameServer;

/// <summary>A map that came from the game server or goes there.</summary>
public class GameServerMap : Map
{
    private static readonly JsonSerializerOptions Indented = new()
    {
        WriteIndented = true,
        MaxDepth = 2 * SfcSerializer.DeepestNesting,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public GameServerMap()
    {
    }

    public GameServerMap(Map other)
        : base(other)
    {
    }

    internal GameServerMap(int capacity)
        : base(capacity)
    {
    }

    /// <summary>The content as indented JSON.</summary>
    public override string ToString() => JsonSerializer.Serialize(this, Indented);
}
