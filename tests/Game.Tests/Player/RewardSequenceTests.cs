using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Game.Tests.Player;

public sealed class RewardSequenceTests : IDisposable
{
    private readonly ServedGame _served;
    private readonly List<string> _cards = [];
    private readonly RewardSequenceController _controller;
    private bool _isDone;

    public RewardSequenceTests()
    {
        Templates.Use(TemplateFiles.OfProgram().With(
            nameof(CardsTestView), $"<template name=\"{nameof(CardsTestView)}\"><component type=\"Canvas\"/><component type=\"{nameof(CardsTestView)}\"/></template>"));
        _served = new ServedGame();
        _controller = new RewardSequenceController(typeof(CardsTestView));
        Events.PlayResourceSequence.Connect((card, left) => Note($"{card.Type} {card.Amount}{(card.IsFull ? " full" : "")}, {left} left"));
        Events.PlayDragonSequence.Connect((dragon, _, left, isNew) => Note($"{dragon.Id}{(isNew ? " new" : "")}, {left} left"));
        Events.PlayTrustSequence.Connect((card, left) => Note($"trust {card.TrustGiven} to {card.NewTrustValue}{(card.IsUnlocked ? " unlocked" : "")}, {left} left"));
        Events.SequenceDone.Connect(() => _isDone = true);
    }

    private static RewardSequenceEventBus Events => ApplicationFacade.GetEventBus<RewardSequenceEventBus>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static bool IsViewOpen => ApplicationFacade.GetModel<KelvarNavigationModel>().IsViewLoaded(typeof(CardsTestView));

    public void Dispose()
    {
        _controller.Dispose();
        _served.Dispose();
        Templates.Use(TemplateFiles.OfProgram());
    }

    [Fact]
    public void The_gain_of_a_battle_is_shown_card_by_card_until_the_view_closes()
    {
        _served.Ask(ServedGame.Backend.GetBattle(new GetBattleRequest { Category = "1", BattleId = "R1C1N1" }));
        var end = _served.Ask(ServedGame.Backend.BattleEnd(
            new(new BattleEndData { BattleType = BattleType.Exploration, BattleId = "R1C1N1", IsPlayerVictory = true })));
        var trust = Player.CaptureTrust();
        Player.SetResources(end.UpdatedResources);
        var newKinds = Player.UpdateDragons(end.Rewards.PlayerDragonsGiven, updateCache: true);

        Play(new RewardSequencePayload(end.Rewards, newKinds, trust));
        SeeAllCards();

        Assert.Equal(end.Rewards.Count, _cards.Count);
        Assert.Contains(_cards, card => card.StartsWith("Coin 60"));
        Assert.EndsWith(", 0 left", _cards[^1]);
        Assert.False(IsViewOpen);
    }

    [Fact]
    public void Resources_dragons_trust_and_experience_come_in_their_order()
    {
        var kind = DragonDatabase.Get().AllDragons.First(dragon => dragon.RequiredTrust > 10);
        var required = kind.RequiredTrust;
        var dragon = new PlayerDragonData { Uid = "a", Id = kind.Id! };
        var rewards = new RewardPayload
        {
            RawResourcesGiven = { [(int)ResourceType.Xp] = 5, [(int)ResourceType.Coin] = 100 },
            RawResourceOverflow = { [(int)ResourceType.Coin] = 30 },
            PlayerDragonsGiven = [dragon, dragon],
            RawTrustsGiven = { [kind.Id!] = 3 },
        };

        Play(new RewardSequencePayload(rewards, [kind.Id!], new Dictionary<string, int> { [kind.Id!] = required - 2 }));
        SeeAllCards();

        Assert.Equal(
            [
                "Coin 30 full, 5 left", $"{kind.Id} new, 4 left", $"{kind.Id}, 3 left",
                $"trust 2 to {required} unlocked, 2 left", "trust 3 to 3, 1 left", "Xp 5, 0 left",
            ],
            _cards);
    }

    [Fact]
    public void A_screen_that_covers_the_cards_ends_them_once()
    {
        Play(new RewardSequencePayload(new RewardPayload { RawResourcesGiven = { [(int)ResourceType.Coin] = 1, [(int)ResourceType.Fish] = 1 } }, null, Player.GetTrusts()));
        _served.Game.RunUntil(() => _cards.Count == 1);

        Events.FocusLost.Invoke();
        Assert.True(_isDone);
        _isDone = false;
        Events.FocusLost.Invoke();
        Events.PlayNextInSequence.Invoke();
        _served.Game.Stage.Run(frames: 3);

        Assert.False(_isDone);
        Assert.Single(_cards);
    }

    private static void Play(RewardSequencePayload payload) => Events.Play.Invoke(payload, RewardSequenceStep.PlayAllSteps);

    private void Note(string card) => _cards.Add(card);

    private void SeeAllCards() => _served.Game.RunUntil(() =>
    {
        Events.PlayNextInSequence.Invoke();
        return _isDone;
    });
}

/// <summary>Stands for the screen of the cards.</summary>
public sealed class CardsTestView : NavigationView;
