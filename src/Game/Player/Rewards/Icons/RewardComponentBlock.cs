using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A list of rewards, or of what something costs, with an icon for each entry.</summary>
public sealed partial class RewardComponentBlock : ComponentBlockBase
{
    /// <summary>Stands for an amount that isn't told.</summary>
    public const int NoAmount = -1;

    [Authored] private RewardIconUI _rewardTemplate;
    [Authored] private RectTransform _iconRoot;

    /// <summary>Says that the rewards are only possible ones.</summary>
    [Authored] private GameObject? _possibleText;

    private RetrievableGenericPool<RewardIconUI> IconPool => field ??= new(() => _rewardTemplate.Instantiate(_iconRoot), OnTaken, OnReturned, 0);

    public void Show(IEnumerable<LootItem> loots)
    {
        _possibleText?.Active = false;
        foreach (var loot in loots)
        {
            IconPool.Get().SetupLootItem(loot, showForBag: true);
        }

        Show();
    }

    public void Show(IEnumerable<BaseReward> rewards, bool randomizedRewards)
    {
        _possibleText?.Active = randomizedRewards;
        foreach (var reward in rewards)
        {
            reward.Setup(IconPool.Get());
        }

        Show();
    }

    public override void ResetState() => IconPool.RetrieveAll(reverseLoop: true);

    private static void OnTaken(RewardIconUI icon)
    {
        icon.GameObject.Active = true;
        icon.Transform.SetAsLastSibling();
        icon.ResetImage();
    }

    private static void OnReturned(RewardIconUI icon)
    {
        icon.Clear();
        icon.GameObject.Active = false;
    }

    /// <summary>An entry of the list.</summary>
    public abstract record BaseReward(int Amount)
    {
        public abstract void Setup(RewardIconUI icon);
    }

    /// <param name="AvailableAmount">How many of them the player has.</param>
    public sealed record DragonReward(DragonData Data, int Amount, int AvailableAmount = NoAmount) : BaseReward(Amount)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupUI(Data, Amount, AvailableAmount);
    }

    /// <summary>One of an unknown amount, with its name below it.</summary>
    public sealed record NamedReward(BaseReward Reward, string Name) : BaseReward(NoAmount)
    {
        public override void Setup(RewardIconUI icon)
        {
            Reward.Setup(icon);
            icon.SetupText(Name);
        }
    }

    /// <summary>A reward of the content.</summary>
    public sealed record EntityReward(Entity Entity, int Amount) : BaseReward(Amount)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupUI(new RewardIconUI.Payload(Entity, Amount, Amount) { Inspectable = true });
    }

    /// <summary>A level that has to be reached.</summary>
    /// <param name="Reached">The one that the dragon has now.</param>
    public sealed record LevelReward(int Amount, int Reached = NoAmount) : BaseReward(Amount)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupLevel(Amount, Reached);
    }

    /// <summary>A time in which nobody attacks the player in the arena.</summary>
    public sealed record Protection() : BaseReward(0)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupProtection();
    }

    /// <param name="AvailableAmount">What the player has of it.</param>
    public sealed record ResourceReward(ResourceType Type, int Amount, int AvailableAmount = NoAmount) : BaseReward(Amount)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupUI(Type, Amount, AvailableAmount);
    }

    /// <summary>Any scale of the same grade.</summary>
    public sealed record RandomScaleReward(ResourceType Type) : BaseReward(NoAmount)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupRandomScale(Type);
    }

    public sealed record RandomSheepReward(DragonRarity Rarity, int Amount) : BaseReward(Amount)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupRandomSheep(Rarity, Amount);
    }

    public sealed record RandomDragonReward(int Amount) : BaseReward(Amount)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupRandomDragonCard();
    }

    public sealed record TrustReward(int Amount) : BaseReward(Amount)
    {
        public override void Setup(RewardIconUI icon) => icon.SetupTrust();
    }
}
