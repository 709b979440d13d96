using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the panel of a mail or a piece of news asks of the game. Times are the server's, in Unix milliseconds.</summary>
public interface IMessageItemPanel
{
    /// <summary>Shows what the mail brings. True when it brings something that has no look of its own.</summary>
    bool DisplayRewards(MailRewardSlot rewardSlot, MailboxItemModelBase mail);

    void UpdateExpirationText(long expirationTime, TextComponentBlock text);

    /// <summary>When something ends that has so much time left; never for what lasts too long to be told.</summary>
    long GetExpirationTime(TimeSpan? timeLeft);

    long GetServerTime();

    /// <summary>How long the player has been here, who could get nothing before.</summary>
    int GetAccountAgeInDays();

    void SetNewsBgColor(Graphic image, bool isPinned);

    void SetNewsTitleColor(NewsType newsType, Graphic graphic);
}
