/*
 * Numbers that choose a mail's builder and its place in the list: kinds from PendingResources up
 * come first, the highest leading.
 */
namespace Kelvar;

/// <summary>The kinds of mail.</summary>
public enum MailboxItemType
{
    Invalid = -1,
    NoAction = 50,
    GoToUrl = 51,
    GiveRunes = 52,
    GiveReward = 81,
    GoToStore = 82,
    GoToSpecialOffer = 83,
    GiveResource = 84,
    GiveDragon = 85,
    GiveTrust = 86,
    ResourceEvent = 2000,
    PendingResources = 3000,
    PendingAcknowledgement = 3500,
    Support = 4000,
    Facebook = 4500,
}
