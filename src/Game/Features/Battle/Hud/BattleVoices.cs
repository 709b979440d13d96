using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Lets one voice at a time speak in a battle: whoever has something weightier to say takes the word, and all others keep it to themselves. After each
/// there is time to play before something comes that nobody has asked for.
/// </summary>
public sealed partial class BattleVoices : Component
{
    private const int MovesBetweenRemarks = 3;

    /// <summary>There is room for what nobody has asked for: the battle is at rest and silent, and goes on.</summary>
    public readonly BusEvent Quiet = new();

    /// <summary>Nobody had anything to say that may be past after the next moves.</summary>
    public readonly BusEvent StillQuiet = new();

    private readonly BusConnections _connections = new();
    private readonly List<Voice> _voices = [];

    /// <summary>Sentences from which the player went on before he can have read them, and after which of his moves.</summary>
    private readonly Dictionary<string, int> _unread = [];
    private BattleManager _battle = null!;
    private bool _awaitsQuiet;
    private int _moves;
    private int _movesSinceRemark = MovesBetweenRemarks;

    public enum Matter
    {
        /// <summary>What a sign means, or whatever else is good to know. It can be said later.</summary>
        Meaning,

        /// <summary>Why something has happened, or nothing.</summary>
        Reason,

        /// <summary>The name of what is being done.</summary>
        Deed,

        /// <summary>What is about to happen.</summary>
        Danger,

        /// <summary>What the player wants to know now, whatever he has asked for before.</summary>
        Answer,
    }

    /// <summary>Where words stand now, in stage units. Nothing else begins there.</summary>
    public IEnumerable<Rect> Words => _voices.Where(static voice => voice.IsHeard).Select(static voice => voice.Place);

    private static List<FloatingNotificationModel.Job> Sentences => ApplicationFacade.GetModel<FloatingNotificationModel>().NotificationJobs;

    public void Initialize(BattleManager battle)
    {
        _battle = battle;
        _connections.Connect(ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification, _ => GiveWord());
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().FtueViewLoaded, GiveWord);
        _connections.Connect(battle.EventBus.TeamDefeated, (_, _) => Hush(static _ => true));
        _connections.Connect(battle.EventBus.GridAction, () =>
        {
            _awaitsQuiet = false;
            _moves++;
            _movesSinceRemark++;
        });

        // Those who fly in stand elsewhere, so that nothing said of dark columns is true any more.
        _connections.Connect(battle.EventBus.EnemiesSpawned, (_, _) => Hush(static voice => voice.Speaker is null));

        // Whoever has just flown in may have his face where a sentence found room.
        _connections.Connect(battle.EventBus.EnemiesAppeared, static () => Sentences.ForEach(static sentence => sentence.NotificationInstance.Arrange()));
    }

    public void Deinitialize() => _connections.Dispose();

    /// <summary>The battle has come to rest.</summary>
    public void Rest()
    {
        _awaitsQuiet = true;
        TellQuiet();
    }

    /// <summary>Whether there is time for a sentence that nobody has asked for. The few words beside a new sign need none of it: whoever sees that wonders at once.</summary>
    public bool MayRemark => _movesSinceRemark >= MovesBetweenRemarks && MaySpeak(Matter.Meaning);

    public bool MaySpeak(Matter matter) => Sentences.TrueForAll(static sentence => sentence.IsLeaving)
        && !_voices.Exists(voice => voice.IsHeard && (voice.Matter > matter || (voice.Matter == matter && matter is not (Matter.Deed or Matter.Answer))));

    /// <summary>Takes the word from whoever has it.</summary>
    /// <param name="speaker">None for what is said of nobody in particular.</param>
    /// <param name="hush">Takes the words off the screen before their time.</param>
    public void Speak(BattleDragon? speaker, Matter matter, Rect place, double seconds, Action hush)
    {
        Hush(static _ => true);
        _voices.Add(new Voice(speaker, matter, place, FrameTime.GameTime + seconds, hush));
    }

    /// <summary>Whoever has fallen has no more to say, and nothing more is to be said of him.</summary>
    public void Hush(BattleDragon fallen) => Hush(voice => voice.Speaker == fallen);

    /// <summary>A number that has no other place is worth more than the words there.</summary>
    public void MakeRoom(Rect place) => Hush(voice => voice.Place.Overlaps(place));

    protected override void OnFrame()
    {
        if (_awaitsQuiet)
        {
            TellQuiet();
        }
    }

    /// <summary>Whether to say what is told once. A sentence that has been left unread comes again, but not after every move, or nothing else would be heard.</summary>
    public bool IsDue(string sentence) => BattleRemarks.CountTold(sentence) == 0 && _moves >= _unread.GetValueOrDefault(sentence, -MovesBetweenRemarks) + MovesBetweenRemarks;

    public void NoteUnread(string sentence) => _unread[sentence] = _moves;

    /// <summary>To a sentence in the sky, or to a lesson.</summary>
    private void GiveWord()
    {
        Hush(static _ => true);
        _movesSinceRemark = 0;
    }

    private void TellQuiet()
    {
        if (_battle is { Interactable: true, Stage: { IsPlayerReading: false } } && !_voices.Exists(static voice => voice is { IsHeard: true, Matter: > Matter.Meaning }))
        {
            _awaitsQuiet = false;
            Quiet.Invoke();
            StillQuiet.Invoke();
        }
    }

    private void Hush(Predicate<Voice> match)
    {
        foreach (var voice in _voices.FindAll(voice => voice.IsHeard && match(voice)))
        {
            voice.Hush();
        }

        _voices.RemoveAll(voice => !voice.IsHeard || match(voice));
    }

    private sealed record Voice(BattleDragon? Speaker, Matter Matter, Rect Place, double End, Action Hush)
    {
        public bool IsHeard => FrameTime.GameTime < End;
    }
}
