using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Features;

/// <summary>A name or a description, which others get to read once the moderators have passed it.</summary>
public sealed class ReviewedText
{
    private const int ReportsThatRemove = 3;

    /// <summary>None before the first was passed, and after one was refused.</summary>
    public string? Text { get; set; }

    /// <summary>What the moderators are looking at.</summary>
    public string? Wish { get; set; }

    public AliasPendingStatus State { get; set; }

    /// <summary>Who has complained of the text.</summary>
    public HashSet<long> Reporters { get; init; } = [];

    public bool Is(string text) => string.Equals(Text, text, StringComparison.OrdinalIgnoreCase) || string.Equals(Wish, text, StringComparison.OrdinalIgnoreCase);

    public bool DiffersFrom(string text) => text != (Wish ?? Text);

    public void Submit(string text) => (Wish, State) = (text, AliasPendingStatus.Pending);

    /// <returns>Whether the wish is granted; none when there was none.</returns>
    public bool? Review()
    {
        if (Wish == null)
        {
            return null;
        }

        Settle(Moderation.Refuses(Wish) ? null : Wish);
        return Text != null;
    }

    /// <returns>Whether the text is removed for it.</returns>
    public bool Report(long reporterId)
    {
        Reporters.Add(reporterId);
        if (Wish == null && Text != null && (Reporters.Count >= ReportsThatRemove || Moderation.UpholdsReport(Text)))
        {
            Settle(null);
            return true;
        }

        return false;
    }

    private void Settle(string? text)
    {
        Text = text;
        Wish = null;
        State = text == null ? AliasPendingStatus.Refused : AliasPendingStatus.Validated;
        Reporters.Clear();
    }
}
