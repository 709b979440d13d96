/*
 * Fills a prepared player's mailbox from a list of entries through the player's own Mailbox, then
 * backdates each mail and marks the seen ones.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>All that lies in a prepared player's mailbox. The other letters of the levels so far count as read and thrown away.</summary>
internal sealed class MailShare() : PlayerShare<List<MailShare.Entry>>("mail")
{
    protected override void Apply(List<Entry> entries, Player player)
    {
        var state = player.State.Mail;
        // Mailbox.Fetch sends whatever letter of these levels is missing from this set.
        state.LettersSent.UnionWith(Letter.All.Where(letter => letter.Value.Level <= player.PlayerLevel).Select(letter => letter.Key));
        foreach (var entry in entries)
        {
            // Letter wins over Kept, and an entry without a letter must have Kept.
            var mail = entry.Letter != null ? player.Mail.Send(entry.Letter) : player.Mail.Keep(entry.Kept!, entry.Reason);
            // Both times move together: with HoursAgo 24, a mail of 7 days has 6 left.
            var age = entry.HoursAgo * TimeSpan.MillisecondsPerHour;
            (mail.Sent, mail.Expires) = (mail.Sent - age, mail.Expires - age);
            if (entry.Seen)
            {
                state.Seen.Add(mail.Key);
            }
        }
    }

    public sealed class Entry
    {
        [Refers(To.Letter)] public string? Letter { get; set; }
        public Gift? Kept { get; set; }
        public RewardSource Reason { get; set; } = RewardSource.Overflow;
        public int HoursAgo { get; set; }
        public bool Seen { get; set; }
    }
}
