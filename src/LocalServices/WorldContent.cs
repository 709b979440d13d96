using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.LocalServices;

/// <summary>The built content of the game, opened when the first player needs it.</summary>
public sealed class WorldContent
{
    private readonly Lazy<ServedContent> _served = new(() => ServedContent.Open(Device.ContentPath));
    private readonly Lazy<GameContent> _game;

    /// <param name="game">Content that wasn't built yet; otherwise it is that of the program.</param>
    public WorldContent(GameContent? game = null) => _game = new Lazy<GameContent>(() => game ?? Served.Read());

    /// <summary>The content as players get it.</summary>
    public ServedContent Served => _served.Value;

    /// <summary>The content for the server's own rules.</summary>
    public GameContent Game => _game.Value;
}
