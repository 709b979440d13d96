using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A question of the login. It stands above everything else and goes for good once it is answered.</summary>
public abstract partial class LoginPopup : CorePopup
{
    [Authored] private TitleComponentBlock _title;
    [Authored] private string _titleKey;

    protected static LoginEventBus LoginEvents => ApplicationFacade.GetEventBus<LoginEventBus>();

    /// <summary>Opens a new one.</summary>
    public static TPopup Open<TPopup>()
        where TPopup : LoginPopup
    {
        var popup = Templates.Get<TPopup>(typeof(TPopup).Name)
            .Instantiate(ApplicationFacade.GetModel<KelvarNavigationModel>().ErrorPopupRoot, active: false);
        popup.Open();
        popup._title.ShowWithLocalization(popup._titleKey);
        return popup;
    }

    public new void Close() => base.Close();

    protected override void OnGone() => GameObject.Destroy();
}
