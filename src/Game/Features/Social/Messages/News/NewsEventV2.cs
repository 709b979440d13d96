/*
 * Joins a schedule with the content it shows, and offers the content's title and picture path
 * under the names its interfaces ask for. Without content both are empty strings.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Schedules a piece of news.</summary>
[TemplateType("218A3504-DA38-4819-8024-5BF377D3FAA8")]
public sealed class NewsEventV2 : BrimloEvent, ICdnValidatable, ISelfValidating, IIllustrated
{
    [WireName("news"), Configurable] public NewsBrimloObjectV2? News { get; set; }

    public Sprite? DownloadedSprite { get; set; }

    public string OfferId => News?.TitleLocalization ?? "";

    public string OfferArt => News?.CdnImagePath ?? "";

    string IIllustrated.ImagePath => OfferArt;

    public override string GetDescription() => "This is a Brimlo News Event";

    /// <summary>
    /// The event adds no check of its own; the content is what gets validated.
    /// </summary>
    public bool IsValid(string? fallbackName) => GenericValidator.IsValid(News, fallbackName);
}
