/*
 * Sets a dragon beside the result of RankUpInfo.Train, with the gain in each stat between them.
 * Show gives back the cards of the last comparison, then lets each DragonInfo fill its texts and
 * take a card from the pool, and adds what differs between the sides: power, highlighted star,
 * glow and the colour of the ability rank. The cards are borrowed, so ResetState has to run before
 * new ones are taken and when the block is destroyed.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A dragon as it is, beside what its next training makes of it.</summary>
public sealed partial class RankUpComponentBlock : ComponentBlockBase
{
    [Authored] private Picture _showcase;
    [Authored] private DragonInfo _leftDragonInfo;
    [Authored] private DragonInfo _rightDragonInfo;

    /// <summary>Of attack, defence and health.</summary>
    [Authored] private Label[] _gains = [];
    [Authored] private GameObject _abilityGlow;
    [Authored] private Color _greenText;

    public void Show(PlayerDragonData dragon)
    {
        var trained = RankUpInfo.Train(dragon);
        // Each side remembers a single card. Filling it again without this would overwrite the
        // reference, and the earlier card would never go back to the pool.
        ResetState();
        Show();
        _showcase.Art = Sprites.Get($"nursery/ui/showcase_{NurturingUtils.GetColorName(dragon.Data!.ClassType)}");
        _leftDragonInfo.Show(dragon, Color.White).ShowPower(dragon.Data!, dragon.GetPowerRating());
        var card = _rightDragonInfo.Show(trained, dragon.IsAtMaxAbilityRank ? Color.White : _greenText);
        // Takes the tier from before the training, while the card itself was filled from the
        // trained dragon.
        card.StarTiers.ShowHighlight(dragon.Tier);
        card.PowerTrain.Show(Write(trained.GetPowerRating()));
        card.SetTopCardGlowActive(true);
        _abilityGlow.Active = !dragon.IsAtMaxAbilityRank;
        // Pairs by position, so the labels must be in the order of GetStats. An attack that goes
        // from 120 to 150 reads "+30". Zip ends with the shortest list, so a missing label drops
        // its stat silently.
        foreach (var (text, before, after) in _gains.Zip(GetStats(dragon), GetStats(trained)))
        {
            text.Text = "+" + Write(after - before);
        }
    }

    public override void ResetState()
    {
        _leftDragonInfo.Clear();
        _rightDragonInfo.Clear();
    }

    protected override void OnDestroyed() => ResetState();

    private static int[] GetStats(PlayerDragonData dragon) => [dragon.Attack, dragon.Defense, dragon.MaxHp];

    private static string Write(int number) => Numbers.Write(number);

    /// <summary>One side of the comparison.</summary>
    public sealed partial class DragonInfo
    {
        /// <summary>
        /// Null until the first Show, and borrowed from then until Clear.
        /// </summary>
        private DragonCardUI? _card;

        [Authored] public RectTransform CardAnchor { get; set; }
        [Authored] public Label AttackText { get; set; }
        [Authored] public Label DefenseText { get; set; }
        [Authored] public Label HealthText { get; set; }
        [Authored] public Label AbilityLevelText { get; set; }
        [Authored] public Picture AbilityImage { get; set; }

        public DragonCardUI Show(PlayerDragonData dragon, Color rankColor)
        {
            AttackText.Text = Write(dragon.Attack);
            DefenseText.Text = Write(dragon.Defense);
            HealthText.Text = Write(dragon.MaxHp);
            (AbilityLevelText.Text, AbilityLevelText.Color) = (Write(dragon.AbilityRank), rankColor);
            AbilityImage.Color = Swatches.DragonClasses.GetAbilityIcon(dragon.Data!.ClassType);
            _card = CardAnchors.Fill(CardAnchor);
            _card.ShowDragonBasics(dragon);
            _card.StarTiers.ShowWithActiveTiers(dragon);
            _card.GetOrCreateInspector().ReadyInspection(dragon, DragonTooltips.Show);
            return _card;
        }

        public void Clear() => DragonCardPool.GiveBack(ref _card);
    }
}
