/*
 * Checks the popup that reports a dragon's new level: how it closes, which lines it shows and how
 * abilities are worded. Open stores the LevelUpInfo in the NurturingModel, shows the popup, hands
 * it the dragon and counts its confirmation in _confirmed. Texts and EffectLines read the current
 * popup and so need one to be open.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class DragonLevelPopupTests : IDisposable
{
    private const string Risen = "Its ability has grown!";
    private const string Missed = "Its ability can still grow. Maybe next time!";

    private static readonly LevelUpInfo Level = new() { DragonUid = "mine", NewLevel = 12, XpCap = 400, MaxTier = 4, NewAttack = 312, AttackDifference = 11 };

    private readonly TestNavigation _game = new();
    private readonly TestInterstitials _world;
    private readonly NurturingModel _care = ApplicationFacade.RegisterModel<NurturingModel>();
    private int _confirmed;

    /// <summary>
    /// Assigned here because a field initialiser cannot refer to another instance field. The
    /// initialisers have already built _game and registered the model.
    /// </summary>
    public DragonLevelPopupTests() => _world = new(_game);

    private List<string> Texts => [.. _game.Model.CurrentPopup!.GetComponentsInChildren<Label>().Select(label => label.Text)];

    private int EffectLines => _game.Model.CurrentPopup!.GetComponentsInChildren<AbilityEffectComponentBlock>().Count;

    public void Dispose()
    {
        // Goes before _game, on which it was built.
        _world.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void Only_its_button_closes_it_and_counts_once()
    {
        var popup = Open("skyvo_rubyfloat", Level);
        _game.Stage.Press(Key.Back);
        _game.Settle();
        Assert.NotNull(_game.Model.CurrentPopup);

        popup.OnConfirm();
        // A second confirmation before the game has settled must not raise the count to 2.
        popup.OnConfirm();
        _game.Settle();
        Assert.Equal((1, null), (_confirmed, _game.Model.CurrentPopup));
    }

    [Fact]
    public void It_tells_what_has_changed_and_nothing_of_the_dragon_before()
    {
        var first = Open("ramwi_butterhoof", new() { AbilityUpgraded = true });
        Assert.Contains(Risen, Texts);
        Assert.DoesNotContain("Attack", Texts);
        Assert.DoesNotContain(Missed, Texts);
        Assert.NotEqual(0, EffectLines);
        // Confirmed so that the next Open shows a popup of its own, in which neither Risen nor the
        // ability lines may linger.
        first.OnConfirm();

        Open("skyvo_rubyfloat", Level);
        _game.Stage.Run(frames: 90);
        // The expected texts come first in this assertion; the popup may show others besides.
        Assert.Superset(new HashSet<string> { "Attack", "312", "(+11)", Missed }, Texts.ToHashSet());
        Assert.DoesNotContain(Risen, Texts);
        Assert.Equal(0, EffectLines);
    }

    [Fact]
    public void In_the_lessons_it_tells_only_what_was_won()
    {
        // The same Level shows Missed in the test above. Once the basic tutorial has started that
        // line is left out, while the gain in attack stays.
        ApplicationFacade.GetModel<TutorialsModel>().UpdateTutorialStates([new() { TutorialId = TutorialsModel.BasicTutorialId, OverallState = TutorialOverallState.Started }]);

        Open("skyvo_rubyfloat", Level);

        Assert.Contains("(+11)", Texts);
        Assert.DoesNotContain(Missed, Texts);
    }

    [Fact]
    public void The_ability_of_every_dragon_is_told_in_whole_sentences()
    {
        // One dragon for each ability is enough. Dragons without an ability share the key null, so
        // they count as one kind.
        foreach (var kind in DragonDatabase.Get().AllDragons.DistinctBy(static kind => kind.GetAbility()?.Guid))
        {
            var popup = Open(kind.Id!, new() { AbilityUpgraded = true });

            Assert.DoesNotContain(Texts, static text => text.Contains('[') || text.Contains('{'));
            var effects = kind.GetAbility()?.Effects ?? [];
            // There must be at least one line for each effect that does not target the board, and
            // no more than 4 in all. An ability with five such effects would fail whatever the
            // popup shows.
            Assert.InRange(EffectLines, effects.Count(static effect => effect.TargetType != AbilityContextType.Board), 4);
            popup.OnConfirm();
        }
    }

    private LevelUpPopupHandler Open(string kind, LevelUpInfo info)
    {
        _care.LevelUpInformation = info;
        _game.Manager.ShowPopup<LevelUpPopupHandler>(out var popup);
        popup.PlayerDragonData = new() { Id = kind, AbilityRank = 3 };
        popup.Question.Then(() => _confirmed++);
        _game.Settle();
        return popup;
    }
}
