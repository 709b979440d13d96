using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The panel that the splash screen shows when the boot doesn't get on.</summary>
internal sealed class BootWaitPage : GalleryPage
{
    public override string Name => "boot-wait";

    public override string Title => "The boot waits";

    public override void Build(Sheet sheet)
    {
        LocalizationManager.Load(new MemoryStream(AssetManager.GetAssetSync<TextAsset>("core_en")!.Bytes));
        Templates.Get<BootWaitPanel>(nameof(BootWaitPanel)).Instantiate(sheet.Root, active: false).Show("User Login - Login");
    }
}
