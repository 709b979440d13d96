using Kelvar.Engine;
using Ombrel.Brimlo;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Schedules a piece of news.</summary>
[TemplateType("218A3504-DA38-4819-8024-5BF377D3FAA8")]
public sealed class NewsEventV2 : BrimloEvent
{
    [WireName("news")] public NewsBrimloObjectV2? News { get; set; }

    /// <summary>None until the picture has arrived.</summary>
    public Sprite? DownloadedSprite { get; set; }

    public override string GetDescription() => "This is a Brimlo News Event";
}
