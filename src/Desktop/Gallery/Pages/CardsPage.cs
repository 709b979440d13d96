/*
 * Shows cards, rewards and a roster, each page being a name, a title and a method that fills the
 * sheet. Build starts the routine Fill, which waits for the pools, prepares the sample village and
 * then calls that method. The two pages of cards describe each card as an action on a
 * DragonCardUI, and ShowGrid takes a card from the pool for each action and runs it. The roster
 * works differently: it puts its dragons into the PlayerModel and opens the book on them.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using static Kelvar.RewardComponentBlock;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The cards of all dragons, a card in each of its states, the icons of rewards, a long roster, and the effects of dragon care.</summary>
internal sealed class CardsPage(string name, string title, Action<Sheet> fill) : GalleryPage
{
    public static readonly GalleryPage[] All =
    [
        new CardsPage("dragon-cards", "Cards", ShowKinds),
        new CardsPage("card-states", "What a card can say", ShowStates),
        new CardsPage("reward-icons", "Rewards", ShowRewards),
        new CardsPage("roster", "A roster of 300", ShowRoster),
        new CardsPage("care-effects", "Try the care", DragonVfxTester.Show),
    ];

    public override string Name => name;

    public override string Title => title;

    /// <summary>
    /// The roster brings its own full view, so it has neither heading nor paper. It is told by its
    /// name, so renaming the page in the table means changing it here too.
    /// </summary>
    public override bool HasHeading => name != "roster";

    public override bool HasPaper => HasHeading;

    public override float PictureAfter => 0.8f;

    public override void Build(Sheet sheet)
    {
        sheet.Root.GameObject.AddComponent<Popups>();
        // Filling has to wait for the pools, so it runs as a routine, and Build can return before
        // anything is on the sheet.
        sheet.Root.StartRoutine(Fill(sheet));
    }

    /// <summary>
    /// The id must be in the database. Nothing is checked here, so an unknown one comes back as
    /// null and fails where it is used.
    /// </summary>
    private static DragonData Kind(string id) => DragonDatabase.Get().GetDragonById(id)!;

    private static void ShowKinds(Sheet sheet) => ShowGrid(
        sheet, columns: 10, [.. DragonDatabase.Get().AllDragons.Where(static kind => kind.Species.CanBeOwned()).Select(static kind => (Action<DragonCardUI>)(card => card.ShowMaxedDragon(kind)))]);

    private static void ShowStates(Sheet sheet)
    {
        var (legend, epic) = (Kind("saivo_cinderjib"), Kind("foafo_kelpkin"));
        // Gives an action that first fills the card with a dragon and then adds the mark. The
        // order matters: the mark that shows the role reads card.DragonId, which has to be set by
        // then.
        Action<DragonCardUI> Owned(string id, Action<DragonCardUI> mark) => card =>
        {
            card.ShowOwnedDragon(new PlayerDragonData { Uid = id, Id = id, Level = 20, Tier = 2 });
            mark(card);
        };
        // A card for a team slot with a condition. What the parameter holds depends on the type: a
        // colour, a number, the id of a dragon or the short name of a species, and nothing for
        // None and Disabled.
        Action<DragonCardUI> Asks(TeamRestrictionSlotType type, string what) => card => card.ShowWithRestriction(new() { TeamRestrictionSlotType = type, Parameter = what });
        // Thirty looks in 6 columns make 5 rows, the last with its middle at about 1467. A sixth
        // row would lie at about 1742, over the buttons that follow at 1700.
        ShowGrid(sheet, columns: 6,
        [
            Owned("lamtu_moonwick", static card => card.TutorialArrow.Show()),
            Owned("lamfo_glowfern", static card => card.NewBanner.Show()),
            Owned("beltu_hushbell", static card => card.LevelUpIcon.Play()),
            Owned("saiwi_goldstay", static card => { card.TeamTab.Show("1,3"); card.DefenseTeamTab.Show(); }),
            Owned("kitvo_poppytail", static card => card.BreedIcon.Show()),
            Owned("foasw_inkripple", static card => card.BreedEventIcon.Show()),
            Owned("twivo_scorchkin", static card => card.ShowRole(Kind(card.DragonId))),
            Owned("skytu_bobbin", static card => card.GuestBannerBlock.Show()),
            Owned("twiwi_saffryn", static card => { card.Checkmark.Show(); card.Highlight.Show(); }),
            Owned("vantu_rainplume", static card => { card.SetGrayscaleActive(true, includeGem: true); card.LockIcon.Show(); }),
            Owned("kitfo_willowstring", static card => { card.Portrait.Hide(); card.LoadingPortraitBlock.Show(DragonClass.Tactical); card.LoadingPortraitBlock.SetProgress(0.6f); }),
            Owned("skywi_custard", static card => card.FreeDraftBoxBanner.Show()),
            Owned(legend.Id!, static card => card.SetEarnedColors(earned: false, isTopReward: true)),
            Owned(legend.Id!, static card => card.SetEarnedColors(earned: true, isTopReward: true)),
            card => card.ShowDragonTrust(epic, "25", useLootVariant: true),
            card => card.ShowTrustDragon(Kind("mosfo_waymark"), 60, 0),
            card => { card.ShowDragonBasics(epic); card.ShowDragonBreedingOdds(0.3f, 0, isPromo: false); },
            card => { card.ShowDragonBasics(epic); card.ShowDragonBreedingOdds(12.5f, 2.5f, isPromo: true); },
            card => card.ShowWithState(CardState.Inactive, epic),
            card => card.ShowMissing(epic, DragonRarity.Legendary),
            card => card.ShowWithState(CardState.ParentsKnown, legend),
            card => card.ShowWithState(CardState.Undiscovered, legend),
            Asks(TeamRestrictionSlotType.None, ""),
            Asks(TeamRestrictionSlotType.Disabled, ""),
            Asks(TeamRestrictionSlotType.Color, "red"),
            Asks(TeamRestrictionSlotType.MaxRarity, "3"),
            Asks(TeamRestrictionSlotType.SpecificDragon, epic.Id!),
            Asks(TeamRestrictionSlotType.Species, "sai"),
            static card => { card.EmptyBase.Show(); card.LockIcon.Show(); },
            static card => card.ShowMaxedDragon(Kind("sheep_3")),
        ]);
        // Four buttons 252 apart, from 198 to 954, with the health falling from left to right down
        // to the exhausted state.
        foreach (var (i, health) in ((int[])[80, 40, 20, 0]).Index())
        {
            ShowButton(sheet.Use<DragonUI>("DragonButton", 198 + (252 * i), 1700), epic, health);
        }

        sheet.Use<DragonStats>("DragonStats", 576, 1968).SetDragon(new PlayerDragonData { Id = epic.Id!, Level = 20, Tier = 2 });
    }

    private static void ShowButton(DragonUI button, DragonData kind, int health)
    {
        button.SetPortrait(DragonArt.GetPortrait(kind.Id!));
        button.SetRating(kind.GetMaxPowerRating());
        button.SetStamina(health, 100);
        button.AddAbilitySprite(AssetDatabase.BattleSpecialtyIcons.GetSprite(kind.SpecialtyId!)!);
        // Picks by index, so the sprite has to be added first.
        button.SetAbilitySprite(0);
        // An exhausted button gets no handler. On the others a press makes the special ability
        // available, so that state can be tried by hand.
        if (health == 0)
        {
            button.SetExhausted();
        }
        else
        {
            button.DragonUIPressed += () => button.SetSpecialAbilityAvailable(1);
        }
    }

    private static void ShowRewards(Sheet sheet)
    {
        var rewards = sheet.Use<RewardComponentBlock>("RewardBlock", 576, 560);
        rewards.Transform.SizeDelta = new(960, 0);
        rewards.Show(
            [
                new ResourceReward(ResourceType.Coin, 1200), new ResourceReward(ResourceType.Egg, 3), new RandomScaleReward(ResourceType.ScaleSavageFlawless),
                new RandomSheepReward(DragonRarity.Epic, 2), new RandomDragonReward(1), new TrustReward(20), new Protection(), new DragonReward(Kind("skytu_bobbin"), 2),
            ],
            randomizedRewards: true);
        var needs = sheet.Use<RewardComponentBlock>("RequirementsBlock", 576, 1000);
        needs.Transform.SizeDelta = new(1024, 160);
        // The resources with two amounts cover both cases, a first number below the second (8 and
        // 12) and one above it (3 and 1).
        needs.Show(
            [
                new LevelReward(30), new ResourceReward(ResourceType.Coin, 7000), new ResourceReward(ResourceType.ScaleTacticalPolished, 8, 12),
                new ResourceReward(ResourceType.ScaleTacticalFlawless, 3, 1), new DragonReward(Kind("foafo_kelpkin"), 2, 1),
            ],
            randomizedRewards: false);
        sheet.Use<MiscCardUI>("MiscCard", 276, 1300).SetProtectionCard(locked: false);
        sheet.Use<MiscCardUI>("MiscCard", 576, 1300).SetProtectionCard(locked: true);
        sheet.Use<MiscCardUI>("MiscCard", 876, 1300).SetFreeDraftCard();
        sheet.Use<TopRewardBanner>("TopRewardBanner", 376, 1520).SetEarnedColors(earned: false);
        sheet.Use<TopRewardBanner>("TopRewardBanner", 776, 1520).SetEarnedColors(earned: true);
    }

    private static void ShowRoster(Sheet sheet)
    {
        var kinds = DragonDatabase.Get().AllDragons.Where(static kind => kind.Species.CanBeOwned()).ToList();
        // The kinds repeat once the list is through, so the Uid is made from the running number to
        // stay unique. Levels go round from 1 to 15: number 14 has level 15, number 15 has level 1
        // again. With no kind in the list, the remainder would divide by zero.
        ApplicationFacade.GetModel<PlayerModel>().SetDragons(Enumerable.Range(0, 300).Select(
            i => new PlayerDragonData { Uid = $"sample {i}", Id = kinds[i % kinds.Count].Id!, Level = 1 + (i % 15), Tier = 1 }));
        var view = Templates.Get<BookOfDragonsView>(nameof(BookOfDragonsView)).Instantiate(sheet.Root, active: true);
        view.Transform.Stretch();
        // The dragons are in the model before the view is made, and the panel then builds its
        // cache from them.
        view.GetComponentInChildren<RosterPanel>()!.RefreshDragonsCache();
    }

    /// <summary>
    /// Lays the looks out row by row, from the left.
    /// </summary>
    private static void ShowGrid(Sheet sheet, int columns, Action<DragonCardUI>[] looks)
    {
        // The scale shrinks as columns are added, so the grid stays about 1109 wide (4.7 * 236):
        // 10 columns give 0.47, 6 give 0.78.
        var scale = 4.7f / columns;
        sheet.Picture("roster/signs/night_inset", 576, 1060, 1144, 1740);
        foreach (var (i, look) in looks.Index())
        {
            // Columns are counted from the middle of the sheet. With 6 columns the first is 2.5
            // cells to the left, at about 114, and the last at about 1038.
            var place = sheet.Place("place", 576 + (((i % columns) - ((columns - 1) / 2f)) * 236 * scale), 220 + (((i / columns) + 0.55f) * 350 * scale), 0, 0);
            place.LocalScale = new(scale);
            // The card comes from the pool, is put under its scaled place, and gets its look last.
            var card = ApplicationFacade.GetResource<DragonCardPool>().Get();
            card.PlaceUnder(place);
            look(card);
        }
    }

    /// <summary>The pools of the marks are made some frames after the page.</summary>
    private IEnumerator Fill(Sheet sheet)
    {
        // Looks again once a frame. The models and pools that the fill methods use are needed at
        // once, so neither the village nor the page is touched before this ends.
        while (!ApplicationFacade.ResourceExist<PopupElementPoolRegistry>())
        {
            yield return null;
        }

        SampleVillage.Prepare();
        fill(sheet);
    }
}
