/*
 * Gives the code names for text keys, so that each key is spelled out in one place. Only the
 * string matters to the lookup: a constant can be renamed together with its callers, but a changed
 * value needs the same key among the texts. The values are const and are compiled into whatever
 * uses them, so another assembly must be rebuilt after a change.
 */
namespace Kelvar;

/// <summary>The keys of the message centre's texts.</summary>
public static class MessageCenterLocalizationKey
{
    public const string FacebookMailTitle = "global_messagecenter_mail_fb_title";
    public const string FacebookMailDescription = "global_messagecenter_mail_fb_description";
    /// <summary>
    /// These two keys belong to the global_reward_ group, so a search for global_messagecenter_
    /// doesn't find them.
    /// </summary>
    public const string DeepLinkMailClaimTitle = "global_reward_claim_title";
    public const string DeepLinkMailClaimDescription = "global_reward_claim_content";
    public const string SupportMailTitle = "global_messagecenter_mail_support_title";
    public const string SupportMailDescription = "global_messagecenter_mail_support_description";
    public const string PendingResourcesMailTitle = "global_messagecenter_mail_ressource_title";
    public const string PendingResourcesMailDescription = "global_messagecenter_mail_ressource_description";
    public const string PatchNotes = "global_messagecenter_patch_notes";
    public const string SpecialEvent = "global_messagecenter_specialevent";
    public const string SpecialOffer = "global_messagecenter_specialoffer";
    public const string ExpireIn = "global_messagecenter_expire_in";
    public const string Expired = "global_messagecenter_expired";
    public const string Today = "global_messagecenter_today";
    public const string DaysAgo = "global_messagecenter_days_ago";
    public const string DeleteMessage = "global_messagecenter_delete_message";
    public const string Redirect = "global_messagecenter_redirect";
    public const string Claim = "global_messagecenter_claim";
    public const string Claiming = "global_messagecenter_claiming";
    public const string EmptyNews = "global_messagecenter_empty_news";
    public const string EmptyMails = "global_messagecenter_empty_mails";
}
