/*
 * Keeps one optional record for each of two permission prompts, along with a flag for returning
 * users. Callers reach the records through a SystemPromptFlow, which the get and assign methods
 * map to the matching property. Each record holds its status as a plain number for transport and
 * offers it as SystemSettingStatus to the code.
 */
using System.ComponentModel;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Which permission prompts of the system the player has seen.</summary>
public sealed class SystemPromptTrackingDataStorage
{
    private const string PrePromptKey = "IDFAPrePromptiOS14";
    private const string PromptKey = "IDFAPromptiOS14";

    /// <summary>The game's own question before the one of the system.</summary>
    [SfcParameter(PrePromptKey, optional: true)] public SystemPromptTrackingData? Ios14IDFAPrePromptData { get; set; }
    [SfcParameter(PromptKey, optional: true)] public SystemPromptTrackingData? Ios14IDFAData { get; set; }
    [SfcParameter("ReturningUser")] public bool ReturningUser { get; set; }

    /// <summary>
    /// Both records exist afterwards with a count of 0, whereas a storage made with new leaves them
    /// null.
    /// </summary>
    public static SystemPromptTrackingDataStorage CreateDefaultStorage() => new()
    {
        Ios14IDFAPrePromptData = SystemPromptTrackingData.CreateDefaultData(),
        Ios14IDFAData = SystemPromptTrackingData.CreateDefaultData(),
    };

    /// <summary>
    /// Null means either that the flow has no record yet or that it is neither of the two prompts.
    /// </summary>
    public SystemPromptTrackingData? GetSystemPromptTrackingData(SystemPromptFlow flow) => flow switch
    {
        SystemPromptFlow.IDFAPrePrompt => Ios14IDFAPrePromptData,
        SystemPromptFlow.IDFAPrompt => Ios14IDFAData,
        _ => null,
    };

    /// <summary>
    /// A flow other than the two prompts changes nothing and raises no error. The record is stored
    /// by reference, replacing the earlier one.
    /// </summary>
    public void AssignSystemPromptTrackingData(SystemPromptFlow flow, SystemPromptTrackingData record)
    {
        if (flow == SystemPromptFlow.IDFAPrePrompt)
        {
            Ios14IDFAPrePromptData = record;
        }
        else if (flow == SystemPromptFlow.IDFAPrompt)
        {
            Ios14IDFAData = record;
        }
    }
}

/// <summary>How a prompt was answered, and how often it was shown.</summary>
public sealed class SystemPromptTrackingData
{
    /// <summary>
    /// Lies below every real count, so that a record without a count differs from a prompt shown 0
    /// times.
    /// </summary>
    private const int NeverCounted = -1;

    [SfcParameter("current_setting", optional: true)] public int CurrentStatus { get; set; }
    [SfcParameter("prompt_count", optional: true), DefaultValue(NeverCounted)] public int AutopromptCount { get; set; } = NeverCounted;

    /// <summary>Unix milliseconds.</summary>
    [SfcParameter("last_prompt_date", optional: true)] public long LastPromptTimestamp { get; set; }

    public SystemSettingStatus EnumCurrentStatus
    {
        // The cast is unchecked: a number outside 0 to 3 yields a value without a name.
        get => (SystemSettingStatus)CurrentStatus;
        set => CurrentStatus = (int)value;
    }

    /// <summary>
    /// Starts the count at 0 instead of -1; the status stays 0, which is NotDetermined.
    /// </summary>
    public static SystemPromptTrackingData CreateDefaultData() => new() { AutopromptCount = 0 };
}

public enum SystemPromptFlow
{
    Invalid = -2,
    None = -1,
    IDFAPrePrompt = 0,
    IDFAPrompt = 1,
}

public enum SystemSettingStatus
{
    NotDetermined = 0,
    Restricted = 1,
    Denied = 2,
    Authorized = 3,
}
