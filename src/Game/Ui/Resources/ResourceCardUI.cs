/*
 * Draws one resource with its amount in one of two looks, normal or locked. SetCard stores the
 * resource and the amount, and the look is then built from these fields by the picture, colour and
 * text steps. SetEarnedColors builds it again from the same fields, so SetCard has to come first.
 * Both begin with ResetCard, which clears the images and hides the full marker left by the card's
 * last use.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The card of a resource, in the resource's colours, with an amount.</summary>
public sealed partial class ResourceCardUI : CardUiBase
{
    /// <summary>Where the sign lies that part of it waits in the mail, because a store is full.</summary>
    [Authored] private RectTransform _fullRoot;
    [Authored] private GameObject _fullTemplate;

    /// <summary>For what can't be had any more.</summary>
    [Authored] private Material? _soldOutMaterial;

    /// <summary>
    /// Null until the first full card. After that the one copy is kept, and only switched on and
    /// off.
    /// </summary>
    private GameObject? _fullMarker;
    private ResourceType _resource;
    private long _amount;

    [Authored]
    public ImageComponentBlock[] FrameImages { get; set; } = [];

    [Authored]
    public ImageComponentBlock BackgroundImage { get; set; }

    [Authored]
    public ImageComponentBlock ResourceImage { get; set; }

    [Authored]
    public ImageComponentBlock ShineImage { get; set; }

    [Authored]
    public ImageComponentBlock GlowImage { get; set; }

    [Authored]
    public Label AmountText { get; set; }

    public void SetCard(ResourceType resource, long amount, bool isFull, bool locked)
    {
        ResetCard();
        (_resource, _amount) = (resource, amount);
        GetComponent<InspectableResource>()?.ResourceType = resource;
        if (isFull)
        {
            _fullMarker ??= _fullTemplate.Instantiate(_fullRoot, active: true);
        }

        // Needed for the full case too, since ResetCard has just switched off a marker made for an
        // earlier card.
        _fullMarker?.Active = isFull;
        SetLook(locked);
    }

    /// <summary>
    /// Earned means the locked look. The full marker goes out in the reset and stays out until the
    /// next SetCard.
    /// </summary>
    public override void SetEarnedColors(bool earned, bool isTopReward)
    {
        ResetCard();
        SetLook(locked: earned);
    }

    public void SetResourceImage(bool locked)
    {
        ResourceImage.ShowWithImage(AssetDatabase.ResourceIcons.GetIcon(_resource)?.Icon, null);
        if (locked && _soldOutMaterial != null)
        {
            ResourceImage.SetMaterial(_soldOutMaterial);
        }
    }

    public void SetupColors(bool locked)
    {
        foreach (var frame in FrameImages)
        {
            Show(frame, Swatches.ResourceCard.GetFrame(_resource), locked);
        }

        Show(BackgroundImage, Swatches.ResourceCard.GetBackground(_resource), locked);
        ShineImage.SetColor(Swatches.ResourceCard.GetShine(_resource));
        // Neither has a locked look, so both are hidden instead of getting the sold-out material.
        ShineImage.GameObject.Active = GlowImage.GameObject.Active = !locked;
    }

    /// <summary>What was earned or is sold out is written in another style.</summary>
    public void SetAmountText(bool locked) => AmountText.Text = locked ? $"<style=box-earned>{Numbers.Times(_amount)}</style>" : Numbers.Times(_amount);

    public override void ResetCard()
    {
        FreeDraftBoxBanner?.Hide();
        ImageComponentBlock[] images = [ResourceImage, ShineImage, BackgroundImage, GlowImage, .. FrameImages];
        foreach (var image in images)
        {
            image.ResetState();
        }

        _fullMarker?.Active = false;
    }

    private void SetLook(bool locked)
    {
        SetResourceImage(locked);
        SetupColors(locked);
        SetAmountText(locked);
    }

    /// <summary>
    /// Without a sold-out material a locked card keeps the resource's colour, and is told apart by
    /// its amount style and the missing shine and glow.
    /// </summary>
    private void Show(ImageComponentBlock image, Color color, bool locked)
    {
        if (locked && _soldOutMaterial != null)
        {
            image.ShowWithMaterial(_soldOutMaterial);
        }
        else
        {
            image.ShowWithColor(color);
        }
    }
}
