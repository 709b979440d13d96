/*
 * Shows a newly won kind of dragon among its family from the book. Show clears the panel, fills in
 * the texts, puts a pooled card under each anchor that has a family member and plays the entrance;
 * the card of the new kind becomes owned in a routine after a delay. Leave plays the exit, and
 * Clear hides the panel and gives the cards back to the pool.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Introduces a kind that the player never had: what it can do, and the place in its family that it fills.</summary>
public sealed partial class NewDragonPanel : Component
{
    private const string In = "in";
    private const string Out = "out";

    [Authored, AnimationNeeds(States = [In, Out])] private AnimationPlayer _animation;
    [Authored] private BattleRolePanel _dragonRole;
    [Authored] private GameObject _newDragonFamilyRoot;
    [Authored] private Label _familyTitle;

    /// <summary>Whoever sees only grey stars believes that they will stay so. A golden one among them needs no words, and a pupil learns it by earning one.</summary>
    [Authored] private Label _potential;
    [Authored] private RectTransform[] _newDragonFamilyAnchors = [];

    /// <summary>Seconds from its coming in until the dragon takes its place.</summary>
    [Authored] private float _joinDelay = 0.55f;

    /// <summary>
    /// Made by the first Show, so Clear has to allow for null before that.
    /// </summary>
    private LocalDragonCardPool? _cards;

    public void Show(DragonData dragon)
    {
        Clear();
        GameObject.Active = true;
        _dragonRole.ShowRoleAndAbility(dragon);
        var family = FamilyOf(dragon);
        _newDragonFamilyRoot.Active = family.Count > 0;
        _familyTitle.Text = Localization.Format("roster_new_family", LocalizationUtils.GetDragonSpecies(dragon.Species), Numbers.OutOf(family.Count(IsFound), family.Count));
        // The hint needs all three: a kind that can be trained, no star earned yet and no tutorial
        // running.
        _potential.GameObject.Active = dragon.Species.CanBeTrained() && ApplicationFacade.GetModel<PlayerModel>().Dragons.GetFewestStars(dragon.Id!) == 0
            && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive();
        _potential.Text = Localization.Format("roster_new_potential", string.Concat(Enumerable.Repeat("<sprite=7>", dragon.MaxTier)));
        _cards ??= new LocalDragonCardPool();
        // The anchors set the limit: with 5 of them and a family of 3 the last two are hidden, and
        // a sixth member would not be shown.
        foreach (var (i, anchor) in _newDragonFamilyAnchors.Index())
        {
            anchor.Parent!.GameObject.Active = i < family.Count;
            if (i < family.Count)
            {
                ShowMember(anchor, family[i], isNew: family[i] == dragon);
            }
        }

        _animation.Play(In);
    }

    public void Leave()
    {
        if (GameObject.Active)
        {
            // A Join still waiting is stopped, so its card does not change while the panel goes
            // out.
            StopAllRoutines();
            _animation.Play(Out);
        }
    }

    public void Clear()
    {
        GameObject.Active = false;
        _cards?.ReleaseAll();
    }

    /// <summary>
    /// Kinds missing from the database stay in the family as null, so they keep their place and
    /// count in its size. A dragon in no family gives an empty list, which hides the family part.
    /// </summary>
    private static List<DragonData?> FamilyOf(DragonData dragon) => BookDatabase.Get().BookFamilies
        .Select(static family => (family.Dragons ?? []).ConvertAll(DragonDatabase.Get().GetDragonByEntityGuid))
        .FirstOrDefault(family => family.Contains(dragon), []);

    /// <summary>
    /// A kind that is owned but still to come in the sequence does not count yet.
    /// </summary>
    private static bool IsFound(DragonData? kind) => kind != null && ApplicationFacade.GetModel<PlayerModel>().Dragons.IsOwned(kind.Id!) && !IsToCome(kind);

    private static bool IsToCome(DragonData? kind) => kind != null && ApplicationFacade.GetModel<RewardSequenceModel>().KindsToCome.Contains(kind.Id!);

    private void ShowMember(RectTransform anchor, DragonData? kind, bool isNew)
    {
        var card = _cards!.Get();
        card.PlaceUnder(anchor);
        card.ShowWithState(isNew || IsToCome(kind) ? CardState.ParentsKnown : DragonUtils.GetCardState(kind), kind);
        if (isNew)
        {
            StartRoutine(Join(card, kind!));
        }
        else if (kind != null && !IsToCome(kind))
        {
            ShowStars(card, kind);
        }
    }

    /// <summary>Only those that the player's dragon has earned are golden.</summary>
    private static void ShowStars(DragonCardUI card, DragonData kind) =>
        card.StarTiers.SetTiers(ApplicationFacade.GetModel<PlayerModel>().Dragons.GetFewestStars(kind.Id!), kind.MaxTier);

    private IEnumerator Join(DragonCardUI card, DragonData kind)
    {
        yield return new WaitForSeconds(_joinDelay);
        // The card becomes owned only in the callback, so the effect sets the moment.
        card.PlayNewCardMfx(() =>
        {
            card.ResetCard();
            card.ShowWithState(CardState.Owned, kind);
            ShowStars(card, kind);
            card.SetTopCardGlowActive(true);
        });
    }
}
