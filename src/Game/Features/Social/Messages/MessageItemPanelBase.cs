/*
 * Shared base of the panels that show one message. The two InitializeView overloads turn a mail or
 * a news event into the same four parts: title, age in days, expiry and picture. The expiry runs
 * as a routine that is held in _countdown, so a panel can be filled again with another message.
 */
using System.Collections;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows a mail or a piece of news: its title and picture, when it came and for how long it stays.</summary>
public abstract partial class MessageItemPanelBase : Component
{
    /// <summary>News that stay for longer don't say so.</summary>
    private static readonly TimeSpan LongestToldStay = TimeSpan.FromDays(30);

    [Authored] private TextComponentBlock _titleText;
    [Authored] private TextComponentBlock _sentText;
    [Authored] private TextComponentBlock _expirationText;
    [Authored] private ImageComponentBlock _image;

    private Routine? _countdown;

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    protected void InitializeView(MailboxItemModelBase mail)
    {
        _titleText.Show(mail.Title);
        // Whole days are counted, so 47 hours give 1. A mail without a sending date passes null,
        // which hides the text.
        InitializeSentText(mail.DateSent == MailboxItemModelBase.Never ? null : TimeSpan.FromMilliseconds(Now - mail.DateSent).Days);
        InitializeExpirationText(mail.ExpirationTime);
        SetSpriteOnImage(mail.DownloadedSprite);
    }

    protected void InitializeView(NewsEventV2 news)
    {
        _titleText.Show(news.News?.TitleLocalization, "");
        InitializeSentText(news.Actual.Elapsed().Days);
        // News that end in more than 30 days, or have no end, pass Never and get no countdown.
        InitializeExpirationText(news.Actual.EndIn() is { } left && left <= LongestToldStay ? Now + (long)left.TotalMilliseconds : MailboxItemModelBase.Never);
        SetSpriteOnImage(news.DownloadedSprite);
    }

    private static string Format(string key, object value) => string.Format(LocalizationManager.GetLocalizedValue(key), value);

    private void InitializeSentText(int? days)
    {
        // Zero and negative days, as from a clock slightly behind, read as today.
        _sentText.Show(days > 0 ? Format("global_messagecenter_days_ago", days) : LocalizationManager.GetLocalizedValue("global_messagecenter_today"));
        _sentText.GameObject.Active = days != null;
    }

    private void InitializeExpirationText(long expirationTime)
    {
        // The old countdown has to stop first, or it would go on writing the previous message's
        // time into the same text.
        _countdown?.Stop();
        _expirationText.HideAndReset();
        if (expirationTime != MailboxItemModelBase.Never)
        {
            _countdown = StartRoutine(UpdateExpirationText(expirationTime));
        }
    }

    private IEnumerator UpdateExpirationText(long expirationTime)
    {
        // The time left is worked out anew from the server time in each round, so delays don't add
        // up. A message that has already run out skips the loop and shows the expired text at
        // once.
        while (expirationTime - Now is var left and >= 0)
        {
            _expirationText.Show(Format("global_messagecenter_expire_in", TimeModel.GetFormattedMillisecondsTime(left)));
            yield return new WaitForSecondsRealtime(1);
        }

        _expirationText.ShowWithLocalization("global_messagecenter_expired");
    }

    private void SetSpriteOnImage(Sprite? sprite)
    {
        _image.ShowWithImage(sprite, null);
        _image.GameObject.Active = sprite != null;
    }
}
