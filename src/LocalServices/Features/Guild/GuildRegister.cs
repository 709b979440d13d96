using Kelvar.Data;
using OmbrelNet.WebServices;
using Social;

namespace Kelvar.LocalServices.Features;

/// <summary>All guilds in one document, so that nobody is ever in two of them.</summary>
internal sealed class GuildRegister
{
    private static readonly Lazy<List<Description>> Described = new(() => WorldFile.Read<List<Description>>());

    /// <summary>That of a dissolved guild is never given again. 0 in a world in which nothing has happened yet.</summary>
    public long LastId { get; set; }

    public List<Guild> Guilds { get; init; } = [];

    /// <summary>When real players have joined a guild lately, by their accounts.</summary>
    public Dictionary<long, List<long>> Joins { get; init; } = [];

    /// <summary>The neighbours' guilds that look for players.</summary>
    public static IEnumerable<long> InvitingIds => Described.Value.Index().Where(entry => entry.Item.Invites).Select(entry => entry.Index + 1L);

    /// <summary>A neighbours' guild describes itself to everybody in his language, until a player changes the text.</summary>
    public static string? Translate(string? description, string language) =>
        Described.Value.Find(described => described.Words.ContainsValue(description ?? ""))?.Words.GetValueOrDefault(language) ?? description;

    /// <summary>What is kept of a description that comes back from who has read it in his language.</summary>
    public static string? Original(string? description) => Translate(description, "en");

    /// <summary>Gives a new world the neighbours' guilds, the same every time.</summary>
    public GuildRegister Settle(IReadOnlyList<Neighbour> neighbours)
    {
        if (LastId == 0)
        {
            var free = neighbours.ToList();
            Guilds.AddRange(Described.Value.Select(described => Make(described, ++LastId, free)));
        }

        return this;
    }

    private static Guild Make(Description described, long id, List<Neighbour> free)
    {
        const double Spread = 0.25;
        var people = free.OrderBy(one => Math.Abs(one.Strength - described.Strength) + (Spread * one.Dice("guild", id).NextDouble())).Take(described.Members).ToList();
        free.RemoveAll(people.Contains);
        var weights = people.Sum(Weight);
        return new Guild
        {
            Id = id,
            Type = described.Type,
            Temper = described.Temper,
            Alias = new() { Text = described.Alias },
            Description = new() { Text = described.Words["en"] },
            NamesLeft = GuildRules.Names - 1,
            IconId = described.Icon,
            Country = described.Country,
            LeaderId = people.MaxBy(Weight)!.Id,
            Members = people.ConvertAll(one => new GuildMember(one.Id, 0) { Points = (long)(described.Points * Weight(one) / weights) }),
            Points = described.Points,
        };

        static double Weight(Neighbour one) => Math.Pow(one.Zeal, 3);
    }

    internal sealed class Description
    {
        public string Alias { get; set; } = "";

        [YamlDotNet.Serialization.YamlMember(Alias = "description")]
        public Dictionary<string, string> Words { get; set; } = [];

        [Refers(To.GuildIcon)] public long Icon { get; set; }
        public string? Country { get; set; }
        [Refers(To.Text)] public string? CountryName => Country is null ? null : GuildLocalizationKey.CountryName(Country);
        public GuildType Type { get; set; }
        public GuildTemper Temper { get; set; }

        /// <summary>Whoever took more would leave none to the guilds below.</summary>
        public int Members
        {
            get;
            set => field = value is > 0 and <= GuildRules.Seats ? value : throw new ArgumentException($"A guild has from 1 to {GuildRules.Seats} members, not {value}.");
        }

        public double Strength { get; set; }
        public long Points { get; set; }
        public bool Invites { get; set; }
    }
}
