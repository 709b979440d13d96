/*
 * Fills the quests model by hand so that TieredQuestView can be shown without server data. Setup
 * removes the controller first and then prepares language, camera, content and player. SetupPlayer
 * turns each authored Line into a state and, if it names a dragon, also into an event with the
 * same quest id.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Brimlo;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows the quest lines that its template lists, whatever the day and the calendar. No battle can be begun.</summary>
public sealed partial class TieredQuestTestHarness : TestHarness<TieredQuestView>
{
    [Authored] private Line[] _lines;

    public override void Setup()
    {
        // It would put the lines of the server and of the calendar back.
        ApplicationFacade.UnregisterController<TieredQuestsController>();
        SetupLanguage(Language.English);
        SetupCamera();
        SetupCdn();
        SetupPlayer();
    }

    /// <summary>
    /// The controller stays unregistered and the rest stays set up, so a rerun needs nothing but
    /// fresh states and events.
    /// </summary>
    public override void SetupRerun() => SetupPlayer();

    private void SetupPlayer()
    {
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        quests.IsHarnessed = true;
        quests.SetTieredQuestState(new TieredQuestStateData { QuestList = [.. _lines.Select(line => line.CreateState())] }, updateSync: false, triggersBus: true);
        // Both lists are emptied first, or a rerun would add the same events again.
        quests.BrimloEarlyAccessEvents.Clear();
        quests.BrimloTieredQuestEvents.Clear();
        // A line without a dragon is no event and appears through its state alone.
        quests.BrimloTieredQuestEvents.AddRange(_lines.Where(line => line.Dragon.Length > 0).Select(line => line.CreateEvent()));
    }

    /// <summary>A quest line of the content, and how far it has been played.</summary>
    public sealed partial class Line
    {
        /// <summary>
        /// Shared by the state's end and the event's timetable, so that both run out after the same
        /// two days.
        /// </summary>
        private static readonly TimeSpan Length = TimeSpan.FromDays(2);

        [Authored] public string QuestId { get; set; }

        /// <summary>Battles, from the first tier on. An event without any has not been started.</summary>
        [Authored] public int Won { get; set; }

        /// <summary>For an event.</summary>
        [Authored] public string Dragon { get; set; } = "";

        public TieredQuestState CreateState()
        {
            var content = TieredQuestsDatabase.Get();
            // A mistyped id stops the setup with a readable message instead of leaving a gap in
            // the list.
            var data = content.GetTieredQuestById(QuestId) ?? throw new UserErrorException($"There is no quest line \"{QuestId}\".");
            var (state, now, left) = (QuestRules.CreateLine(content, data, withVip: true, Chance.Dice), FrameTime.Provider.GetUtcNow(), Won);
            state.Started = Won > 0;
            state.EndTimestamp = (now + Length).ToUnixTimeMilliseconds();
            // Five hours ahead, well before the line's end, so the screen has a free reset to
            // count down to.
            state.EventFreeResetTime = now.AddHours(5).ToUnixTimeMilliseconds();
            // Deals the victories out tier by tier, each taking no more than it has battles. With
            // Won = 5 and tiers of three battles the counts become 3, 2 and 0. Victories beyond
            // the last tier are ignored.
            state.TierStates.ForEach(tier => left -= tier.CompletionCount = Math.Min(left, tier.CompletionStates.Count));
            return state;
        }

        public TieredQuestEventV2 CreateEvent()
        {
            var quest = new TieredQuestEventV2
            {
                TieredQuest = new()
                {
                    QuestId = new() { Id = QuestId },
                    DragonReference = new() { Id = Dragon },
                    TitleLocalizationFallback = $"quest_{QuestId}_title",
                    BackgroundImageEtc = new Uri($"https://cdn.invalid/Events/Quests/etc/{QuestId}.png"),
                    BackgroundImagePvrtc = new Uri($"https://cdn.invalid/Events/Quests/pvrtc/{QuestId}.png"),
                    EnableReset = true,
                    Locked = true,
                },
            };
            quest.SetTrackingInfo(new BrimloTrackingInfo { TrackingId = QuestId });
            // Starts at the current time, so the event is running as soon as it is made.
            quest.SetTimeTables(new BrimloScheduledTimeDetail(FrameTime.Provider.GetUtcNow(), Length), ApplicationFacade.GetService<IBrimloTimeProvider>()!);
            return quest;
        }
    }
}
