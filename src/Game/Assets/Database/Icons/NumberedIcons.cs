using Kelvar.Engine;

namespace Kelvar;

/// <summary>Pictures that a player chooses among; the server knows the choice by its number.</summary>
public abstract partial class NumberedIcons : Component
{
    [Authored] private List<IconPair> _sprites = [];

    /// <summary>In the order in which they are offered.</summary>
    public List<long> IconIds => _sprites.ConvertAll(static pair => pair.IconId);

    public SpriteBundledRef? GetIcon(long id) => _sprites.Find(pair => pair.IconId == id)?.Sprite;

    /// <summary>A picture and its number.</summary>
    public sealed partial class IconPair
    {
        [Authored]
        public long IconId { get; set; }

        [Authored]
        public SpriteBundledRef Sprite { get; set; } = new();
    }
}

/// <summary>The pictures of players.</summary>
public sealed class GamerIcons : NumberedIcons;

/// <summary>The emblems of guilds.</summary>
public sealed class GuildBanners : NumberedIcons;
