using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a phone would lay over the game: a web page, the support desk, a video. One is open at a time, and the back key closes it.</summary>
public abstract partial class OutsideScreen : CorePopup
{
    private static KelvarNavigationModel Navigation => ApplicationFacade.GetModel<KelvarNavigationModel>();

    public new void Close()
    {
        if (base.Close())
        {
            Navigation.OutsideScreen = null;
            OnClosed();
        }
    }

    protected new void Open()
    {
        if (Navigation.OutsideScreen != this)
        {
            Navigation.OutsideScreen?.Close();
        }

        Navigation.OutsideScreen = this;
        base.Open();
    }

    protected virtual void OnClosed()
    {
    }

    protected override void OnGone() => GameObject.Destroy();

    /// <summary>Makes one of the template that is named like its class.</summary>
    protected static T Create<T>() where T : OutsideScreen => Templates.Get<T>(typeof(T).Name).Instantiate(Navigation.ErrorPopupRoot, active: false);
}
