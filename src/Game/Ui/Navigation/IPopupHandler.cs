namespace Zodireru.Navigation;

/// <summary>Drives one showing of a popup: fills its view and decides how it may be left.</summary>
public interface IPopupHandler
{
    /// <summary>Whether the back action may close it.</summary>
    bool CanBackOut { get; }

    /// <summary>Whether a tap beside it is enough to leave it even without a cross: nothing is asked, and nothing can get lost by a tap that went astray.</summary>
    bool ClosesByTapBeside { get; }

    Type PopupViewType { get; }

    /// <summary>Whether it was closed before its turn to be shown came.</summary>
    bool IsDismissed { get; }

    void Setup(PopupViewBase popupView, INavigationManager manager);

    /// <summary>Fills the view; its caller has set all fields by now.</summary>
    void OnShow();

    void OnClose();

    /// <summary>Whether it comes and goes ahead of everything that is queued.</summary>
    bool BypassNavigationQueue();

    /// <summary>Whether the screen behind it is blurred while it is the current popup.</summary>
    bool CanDisplayBlur();

    /// <summary>None when it isn't open.</summary>
    NavigationPromise? Close();

    /// <summary>The popup is about to leave for a screen that comes, and not because the player has closed it.</summary>
    void GiveWay();
}
