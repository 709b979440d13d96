using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Short messages that float over every screen.</summary>
public sealed class FloatingNotificationEventBus : EventBus
{
    /// <summary>From the middle of what was tapped.</summary>
    private const float Gap = 40;

    public readonly BusEvent<FloatingNotification.Parameters> ShowNotification = new();
    public readonly BusEvent ClearNotifications = new();

    /// <summary>Answers a tap, in place of whatever floats now. It leaves with the screen.</summary>
    public void Show(string text) => ShowNotification.Invoke(new FloatingNotification.Parameters { Text = text, InterruptOthers = true });

    /// <summary>The same close above what was tapped, where several of it lie below each other.</summary>
    public void ShowAbove(Transform tapped, string text) =>
        ShowNotification.Invoke(new FloatingNotification.Parameters { Text = text, InterruptOthers = true, Foot = StageSpace.ToStage(tapped.Position).Y + Gap });

    /// <summary>Tells the player what he finds nowhere else, such as a gain without a show. Several that come together can all be read, and none lies on a banner, a talk or a later popup.</summary>
    public void Tell(string news) => Tell(news, seen: null, unread: null, isTip: false);

    /// <summary>Tells the player something worth knowing as soon as nothing else is to be read. It follows him to no other screen.</summary>
    /// <param name="seen">Called when it comes into sight, which may take a while.</param>
    /// <param name="unread">Called when the player goes on before he can have read it.</param>
    public void TellTip(string tip, Action seen, Action unread) => Tell(tip, seen, unread, isTip: true);

    private void Tell(string news, Action? seen, Action? unread, bool isTip)
    {
        var earlier = ApplicationFacade.GetModel<FloatingNotificationModel>().News;
        ShowNotification.Invoke(new FloatingNotification.Parameters
        {
            IsNews = true,
            Text = earlier == null ? news : earlier.Text.Split('\n').Contains(news) ? earlier.Text : $"{earlier.Text}\n{news}",
            InterruptOthers = true,
            IsInSky = true,
            IsTip = isTip && earlier is not { IsTip: false },
            Seen = earlier?.Seen + seen,
            Unread = earlier?.Unread + unread,
        });
    }

    /// <summary>The same in a battle, and wherever else something is to be seen in the middle of the screen.</summary>
    /// <param name="seen">Called when it comes into sight.</param>
    /// <param name="unread">Called when the player goes on before he can have read it.</param>
    /// <param name="tapped">Leads to what it speaks of.</param>
    /// <param name="isBelowGems">For what is said of the board in a battle.</param>
    public void ShowInSky(
        string text,
        Action? seen = null,
        Action? unread = null,
        Action? tapped = null,
        float secondsToGlance = FloatingNotification.Parameters.UsualSecondsToGlance,
        bool isBelowGems = false) =>
        ShowNotification.Invoke(new FloatingNotification.Parameters
        {
            Text = text,
            InterruptOthers = true,
            IsInSky = true,
            Seen = seen,
            Unread = unread,
            Tapped = tapped,
            SecondsToGlance = secondsToGlance,
            IsBelowGems = isBelowGems,
        });

    /// <summary>Who strokes a dragon wants to see its face.</summary>
    public void ShowBelowDragon(string text) =>
        ShowNotification.Invoke(new FloatingNotification.Parameters { Text = text, InterruptOthers = true, IsBelowDragon = true });
}
