using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery;

/// <summary>A mail that shows its own reward: runes on a card, or anything else as a gift.</summary>
internal sealed class SampleMail : MailboxItemModelBase, IMessageItemPanel
{
    public override bool MailGivesResources() => Type is MailboxItemType.GiveRunes or MailboxItemType.GiveReward;

    public bool DisplayRewards(GameObject rewardObject, MailboxItemModelBase mail)
    {
        rewardObject.Transform.DestroyChildren();
        if (Type == MailboxItemType.GiveRunes)
        {
            rewardObject.Active = true;
            Templates.Get<ResourceCardUI>("RewardCard").Instantiate(rewardObject.Transform).SetCard(ResourceType.Rune, 25, isFull: false, locked: false);
        }

        return Type == MailboxItemType.GiveReward;
    }
}
