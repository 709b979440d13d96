using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The rewards of an offer in a row, each with its amount. What finds no place isn't shown.</summary>
public sealed partial class ShopBannerResourceLayout : Component
{
    [Authored] private ShopBannerResourceLayoutItem _itemTemplate;
    [Authored] private int _places = 4;

    /// <summary>Shows resources as cards too, which tell their own amounts.</summary>
    [Authored] private bool _isAllCards;

    public void SetupRewards(Dictionary<Entity, double> rewards, RewardCardSet cards)
    {
        Transform.DestroyChildren();
        GameObject.Active = rewards.Count > 0;
        foreach (var (reward, amount) in rewards.Take(_places))
        {
            var item = _itemTemplate.Instantiate(Transform);
            var resource = _isAllCards ? null : reward.GetComponent<ResourceRewardData>()?.ResourceType;
            item.AmountText.Text = _isAllCards ? "" : $"×{StringUtil.FormatLong((long)amount, ignoreThousandSymbol: true)}";
            item.ResourceIconImage.GameObject.Active = resource != null;
            if (resource is { } type)
            {
                item.ResourceIconImage.Art = AssetDatabase.ResourceIcons.GetIcon(type)?.Icon;
                item.ResourceIconImage.GetComponent<InspectableResource>()?.ResourceType = type;
            }
            else
            {
                cards.ShowCard(reward, (int)amount, item.CardAnchor!);
            }
        }
    }
}
