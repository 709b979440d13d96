using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the support desk is told about the player, and how many of its answers he has not read.</summary>
public sealed class HelpshiftModel : IModel
{
    public const string SingleLineDatatype = "sl";
    public const string DropdownDatatype = "dd";
    public const string BooleanDatatype = "b";
    public const int CustomIssueFieldValueIndex = 1;

    public HelpshiftModel() => Metadata = new() { ["hs-custom-metadata"] = CustomMetadata, ["hs-custom-issue-field"] = CustomIssueFields };

    /// <summary>The mailbox keeps a mail of the support while it is above 0.</summary>
    public int SupportNotifCount
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                SocialManager.Instance.GetEventBus<MessageCenterEventBus>().UpdateSupportMail.Invoke();
            }
        }
    }

    public Dictionary<string, object?> Metadata { get; }

    public Dictionary<string, object?> CustomMetadata { get; } = [];

    /// <summary>The fields that the desk can sort its requests by, each as its kind and its value.</summary>
    public Dictionary<string, string[]> CustomIssueFields { get; } = new()
    {
        ["support_key"] = [SingleLineDatatype, ""],
        ["account_id"] = [SingleLineDatatype, ""],
        ["gamerid"] = [SingleLineDatatype, ""],
        ["device_id"] = [SingleLineDatatype, ""],
        ["auth_type"] = [SingleLineDatatype, ""],
        ["coppa_status"] = [DropdownDatatype, ""],
        ["vip_status"] = [DropdownDatatype, ""],
        ["vip_type"] = [DropdownDatatype, ""],
        ["spending_tier"] = [DropdownDatatype, ""],
        ["total_us_spent"] = [SingleLineDatatype, ""],
        ["cheater_flag"] = [BooleanDatatype, ""],
    };

    public void Clear()
    {
    }
}
