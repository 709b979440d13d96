using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the panel of a mail asks of those who know the kinds of mail.</summary>
public interface IMessageItemPanel
{
    /// <summary>Puts the card of the mail's reward into the object and activates it. True when there is a reward but no card for it.</summary>
    bool DisplayRewards(GameObject rewardObject, MailboxItemModelBase mail);
}
