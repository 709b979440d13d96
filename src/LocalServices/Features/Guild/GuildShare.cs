using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>A prepared player's seat in one of the neighbours' guilds. Where that guild is full or gone, he begins without.</summary>
internal sealed class GuildShare() : PlayerShare<GuildShare.Seat>("guild")
{
    protected override void Apply(Seat seat, Player player)
    {
        var (guilds, id) = (player.World.Guilds, player.Account.Id);
        if (GuildLookups.Find(player.World, null, seat.Alias) is not { IsFull: false } guild || guilds.OpenOf(id) != null)
        {
            return;
        }

        guilds.Join(guild.Id, id);
        guild.Members[^1] = new(id, player.Now - (seat.Days * TimeSpan.MillisecondsPerDay));

        // They have welcomed him long ago.
        var chat = new ChatRoom(player.World, guild.Id);
        chat.Log.Lines.RemoveAll(line => line.IsFromSystem && line.AccountId == id);
        chat.Log.Answers.Clear();
        if (seat.Says.Length > 0)
        {
            chat.Post(new(player.Now - TimeSpan.MillisecondsPerMinute, id, seat.Says));
        }

        guilds.AddPoints(id, seat.Points);
        if (seat.Leads && Neighbourhood.IsNeighbour(guild.LeaderId))
        {
            guild.LeaderId = id;
        }

        while (guild.Requests.Count < seat.Applicants && GuildLife.FindNewcomer(player.World, guild) is { } applicant)
        {
            guilds.Apply(guild.Id, applicant.Id);
        }

        player.Game.GuildData = new() { CurrentChestLevel = 1, EventClaimUUIDs = [] };
    }

    public sealed class Seat
    {
        [Refers(To.Guild)] public string Alias { get; set; } = "";

        public long Points { get; set; }

        /// <summary>Since he has joined.</summary>
        public int Days { get; set; }

        public bool Leads { get; set; }

        /// <summary>What he has just written to the others.</summary>
        public string Says { get; set; } = "";

        /// <summary>How many neighbours wait for an answer.</summary>
        public int Applicants { get; set; }
    }
}
