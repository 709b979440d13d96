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
        using var texts = BundleFile.Open(Path.Combine(Device.ContentPath, "texts.bundle"));
        LocalizationManager.Load(new MemoryStream(texts.Read("core_en")!));
        Templates.Get<BootWaitPanel>(nameof(BootWaitPanel)).Instantiate(sheet.Root, active: false).Show("User Login - Login");
    }
}
