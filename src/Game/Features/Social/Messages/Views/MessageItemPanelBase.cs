/*
 * Fills the texts and pictures that mail and news have in common. Derived panels call ShowMail or
 * ShowNews, and each showing replaces the countdown of the one before, so a panel can be reused
 * for another message. Expiration times are milliseconds on the clock of hooks.GetServerTime, and
 * MailboxItemModelBase.Never means that there is none.
 */
using System.Collections;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>Shows a mail or a piece of news: its title and picture, when it came and for how long it stays.</summary>
public abstract partial class MessageItemPanelBase : Component
{
    private const int BigImageWidth = 1024;

    [Authored] private TextComponentBlock _titleText;
    [Authored] private TextComponentBlock _descriptionText;
    [Authored] private TextComponentBlock _sentText;
    [Authored] private TextComponentBlock _expirationText;

    /// <summary>How the last day is written.</summary>
    [Authored] private Color _urgent = new(0.76f, 0.23f, 0.24f);

    [Authored] private ImageComponentBlock _smallImage;

    /// <summary>For wide pictures, where there is a place for them.</summary>
    [Authored] private ImageComponentBlock? _bigImage;

    /// <summary>
    /// Kept so that the next showing can stop it; two countdowns would write into the same text.
    /// </summary>
    private Routine? _countdown;

    protected bool ShowsBigImage { get; private set; }

    protected void ShowMail(MailboxItemModelBase mail, IMessageItemPanel hooks, string description)
    {
        _titleText.Show(mail.Title);
        _descriptionText.Show(description);
        // Only whole days count: a mail sent 47 hours ago gives 1. A mail without a date gives
        // null, which hides the text.
        InitializeSentText(mail.DateSent == MailboxItemModelBase.Never ? null : TimeSpan.FromMilliseconds(hooks.GetServerTime() - mail.DateSent).Days, hooks);
        InitializeExpirationText(mail.ExpirationTime, hooks);
        SetSpriteOnImage(mail.DownloadedSprite);
    }

    protected void ShowNews(NewsItemModel item, IMessageItemPanel hooks, string descriptionKey)
    {
        _titleText.ShowWithLocalization(item.News.TitleLocalization);
        _descriptionText.ShowWithLocalization(descriptionKey);
        InitializeSentText(item.NewsEvent.Actual.Elapsed().Days, hooks);
        InitializeExpirationText(hooks.GetExpirationTime(item.NewsEvent.Actual.EndIn()), hooks);
        SetSpriteOnImage(item.NewsEvent.DownloadedSprite);
    }

    /// <summary>Its time has run out before the player's eyes.</summary>
    protected virtual void OnEnded()
    {
    }

    private void InitializeSentText(int? days, IMessageItemPanel hooks)
    {
        // What is for everybody may have begun before this player came.
        var daysHere = Math.Min(days ?? 0, hooks.GetAccountAgeInDays());
        // News that began 30 days ago reads as 3 days old for an account of 3 days. Anything below
        // one day reads as today.
        _sentText.Show(daysHere > 0 ? Localization.Format(MessageCenterLocalizationKey.DaysAgo, daysHere) : Localization.Get(MessageCenterLocalizationKey.Today));
        _sentText.GameObject.Active = days != null;
    }

    private void InitializeExpirationText(long expirationTime, IMessageItemPanel hooks)
    {
        _countdown?.Stop();
        _expirationText.HideAndReset();
        if (expirationTime != MailboxItemModelBase.Never)
        {
            _countdown = StartRoutine(UpdateExpirationText(expirationTime, hooks));
        }
    }

    private IEnumerator UpdateExpirationText(long expirationTime, IMessageItemPanel hooks)
    {
        // Noted before the first wait, so that a message which was already over when shown doesn't
        // call OnEnded. Otherwise every redraw of an ended mail would report its end again.
        var hadEnded = expirationTime < hooks.GetServerTime();
        long left;
        do
        {
            left = expirationTime - hooks.GetServerTime();
            hooks.UpdateExpirationText(expirationTime, _expirationText);
            if (left < TimeSpan.MillisecondsPerDay)
            {
                _expirationText.SetColor(_urgent);
            }

            // Looks every second on the last day and every minute before it, so the urgent colour
            // may come up to a minute late: with a day and 30 seconds left, the next look is 30
            // seconds into the last day.
            yield return new WaitForSecondsRealtime(left < TimeSpan.MillisecondsPerDay ? 1 : 60);
        }
        while (left >= 0);

        // The loop ends one wait after the first negative value, when the text has already been
        // updated for it. With 400 ms left, the next look finds about -600, and OnEnded follows a
        // second later.
        if (!hadEnded)
        {
            OnEnded();
        }
    }

    private void SetSpriteOnImage(Sprite? sprite)
    {
        // Without a sprite the width is null and the comparison false. A width of exactly 1024
        // counts as big.
        ShowsBigImage = _bigImage != null && sprite?.Size.X >= BigImageWidth;
        // Both are hidden first, as the message shown before may have used the other one.
        _smallImage.Hide();
        _bigImage?.Hide();
        if (sprite != null)
        {
            (ShowsBigImage ? _bigImage! : _smallImage).ShowWithImage(sprite, null);
        }
    }
}
