/*
 * Reads and changes the prompt records held by AccountModel, and wraps them in requests for the
 * caller to send. A method that changes a record does so first and then calls Announce, which
 * raises IdfaStatusChanged, so that listeners already read the new values.
 */
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>When the player may be asked for a permission again, and the commands that note an answer.</summary>
public static class SystemPrompts
{
    private const long Month = 30 * TimeModel.DaysToMsLong;

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    private static SystemPromptTrackingDataStorage Storage => ApplicationFacade.GetModel<AccountModel>().SystemPromptTrackingStorage
        ?? throw new InvalidOperationException("No prompt can be noted before the player's game has arrived.");

    extension(SystemPromptTrackingData prompt)
    {
        // A wait of exactly PrepromptDelay is enough.
        public bool CooldownOver() => Now - prompt.LastPromptTimestamp >= ApplicationFacade.GetModel<IdfaModel>().PrepromptDelay;
    }

    extension(SystemPromptTrackingRequest)
    {
        /// <summary>The account's model has the answer at once, before the server knows it.</summary>
        public static SystemPromptTrackingRequest CreateSetSettingRequest(SystemPromptFlow flow, SystemSettingStatus status, bool incrementPromptCount)
        {
            var prompt = Storage.GetSystemPromptTrackingData(flow) ?? throw new ArgumentException($"{flow} is no prompt.", nameof(flow));
            // The count goes up only when the caller asks for it, while status and time are set
            // either way.
            prompt.AutopromptCount += incrementPromptCount ? 1 : 0;
            (prompt.EnumCurrentStatus, prompt.LastPromptTimestamp) = (status, Now);
            return Announce();
        }

        // Leaves the model untouched and announces nothing; only the request carries the default
        // records.
        public static SystemPromptTrackingRequest CreateResetRequest() => new() { Data = SystemPromptTrackingDataStorage.CreateDefaultStorage() };

        public static SystemPromptTrackingRequest CreateSetMonthAgoRequest()
        {
            // Puts both prompts 30 days back, so CooldownOver holds for a delay of up to that
            // length.
            Storage.Ios14IDFAPrePromptData!.LastPromptTimestamp = Storage.Ios14IDFAData!.LastPromptTimestamp = Now - Month;
            return Announce();
        }
    }

    private static SystemPromptTrackingRequest Announce()
    {
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().IdfaStatusChanged.Invoke();
        return new SystemPromptTrackingRequest { Data = Storage };
    }
}
