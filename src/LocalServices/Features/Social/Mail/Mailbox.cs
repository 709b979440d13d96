using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices.GameServer;
using Ombrel.Brimlo;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>What is written to the player or kept for them, and which of the news and announcements they have seen.</summary>
public sealed class Mailbox(Player player)
{
    private const int Read = 1;
    private const int Unread = 2;

    /// <summary>A newcomer has enough to take in without interstitials.</summary>
    private const long Grace = TimeSpan.MillisecondsPerDay;

    private SavedMail State => player.State.Mail;

    private IEnumerable<Mail> Mails => State.Mails.Where(mail => EndOf(mail) >= player.Now && (mail.Letter == null || Letter.All.ContainsKey(mail.Letter)));

    private List<ScheduledEvent> News => field ??= Running("NewsEventV2");

    private List<ScheduledEvent> Interstitials => field ??= Running("InterstitialEventV2");

    private List<ScheduledEvent> EventMails => field ??= Running("ResourceMailEvent");

    private IEnumerable<string> Ids => Mails.Select(mail => mail.Key).Concat(News.Concat(Interstitials).Concat(EventMails).Select(live => live.Name));

    /// <param name="letter">Its name in content/world/letters.yaml.</param>
    public Mail Send(string letter)
    {
        State.LettersSent.Add(letter);
        return Add(new Mail { Letter = letter }, Letter.All[letter].Days);
    }

    /// <summary>Lets something wait in the mailbox. More of the same joins what waits there already.</summary>
    /// <param name="title">The key of a text, as is the next; without them the game says that there was no room.</param>
    public Mail Keep(Gift gift, RewardSource reason, string? title = null, string? text = null)
    {
        var earlier = Mails.FirstOrDefault(mail => mail.Kept == gift with { Amount = mail.Kept?.Amount ?? 0 } && (mail.Reason, mail.Title) == (reason, title));
        if (earlier == null)
        {
            return Add(new Mail { Kept = gift with { }, Reason = reason, Title = title, Text = text }, MessageCenterData.DaysOfKeeping);
        }

        // It keeps its id: the game may be showing it just now.
        earlier.Kept!.Amount += gift.Amount;
        (earlier.Sent, earlier.Expires) = (player.Now, player.Now + (MessageCenterData.DaysOfKeeping * TimeSpan.MillisecondsPerDay));
        State.Seen.Remove(earlier.Key);
        return earlier;
    }

    /// <summary>Tells the player something that only wants to be read. Both are keys of texts.</summary>
    public Mail Notify(string? title, string? text) => Add(new Mail { Title = title, Text = text }, MessageCenterData.DaysOfKeeping);

    public GetMessageCenterResponse Fetch()
    {
        State.Since = State.Since == 0 ? player.Now : State.Since;
        foreach (var (name, _) in Letter.All.Where(letter => letter.Value.Level <= player.PlayerLevel && !State.LettersSent.Contains(letter.Key)))
        {
            Send(name);
        }

        ForgetWhatIsOver();
        return new()
        {
            Messages =
            [
                .. from mail in Mails
                   where mail.Letter != null
                   select new InGameMessage
                   {
                       MsgId = mail.Id, Status = "", Folder = "", DatePosted = mail.Sent, DateExpires = mail.Expires, Content = Letter.All[mail.Letter!].ToContent(mail, player.Account.Language),
                   },
            ],
            ResourcesMail = EventMails.FindAll(live => !State.Claimed.Contains(live.Name)),
            News = News,
            Interstitials = player.Now - State.Since >= Grace ? Interstitials : [],
            Save = Describe(),
        };
    }

    public MessageCenterData Describe()
    {
        var data = new MessageCenterData();
        foreach (var id in Ids.Except(State.Claimed))
        {
            data.MessageStatusData[id] = State.Seen.Contains(id) ? Read : Unread;
        }

        foreach (var mail in Mails.Where(mail => mail.Letter == null))
        {
            (mail.Kept == null ? data.PendingAcknowledgementMailData : data.PendingResourceMailData)[mail.Key] = Describe(mail);
        }

        foreach (var (id, time) in State.RepeatTimes)
        {
            data.RepeatedTimestamps[id] = time;
        }

        return data;
    }

    public void MarkAsSeen(IEnumerable<string> ids, Dictionary<string, long> repeatTimes)
    {
        State.Seen.UnionWith(ids.Intersect(Ids));
        foreach (var (id, time) in repeatTimes.Where(repeat => Interstitials.Exists(live => live.Name == repeat.Key)))
        {
            State.RepeatTimes[id] = time;
        }
    }

    public void MarkAllAsUnread()
    {
        State.Seen.Clear();
        State.RepeatTimes.Clear();
    }

    public RewardPayload Claim(string id)
    {
        if (Mails.FirstOrDefault(mail => mail.Key == id && GivesSomething(mail)) is { } mail)
        {
            return Claim(mail);
        }

        var live = EventMails.Find(live => live.Name == id && !State.Claimed.Contains(id)) ?? throw new CommandException($"The player has no such mail \"{id}\".", ErrorType.Mail);
        player.Rewards.Source = RewardSource.Gift;
        var given = player.Rewards.Give((string?)live.Data["res"]);
        State.Claimed.Add(id);
        return given;
    }

    /// <summary>With the gifts of events. A mail that can't be carried out stays, and keeps no other from the player.</summary>
    public RewardPayload ClaimAll()
    {
        var given = new RewardPayload();
        var gifts = Mails.Where(GivesSomething).Select(static mail => mail.Key).Concat(EventMails.Select(static live => live.Name).Except(State.Claimed));
        foreach (var id in gifts.ToList())
        {
            try
            {
                RewardPayload.Add(given, Claim(id));
            }
            catch (InvalidDataException mistake)
            {
                Log.Error($"The mail {id} stays in the mailbox", mistake);
            }
        }

        return given;
    }

    /// <summary>Throws away a mail that brings nothing. False when there is no such mail.</summary>
    public bool Delete(string id) => State.Mails.RemoveAll(mail => mail.Key == id && !GivesSomething(mail)) > 0;

    private static bool GivesSomething(Mail mail) => mail.Kept != null || Letter.All.GetValueOrDefault(mail.Letter ?? "")?.GivesSomething == true;

    /// <summary>What was paid for waits without end. So does what the player would have found waiting elsewhere, and a letter of its own tells of that.</summary>
    private static long EndOf(Mail mail) =>
        mail is { Kept: not null } and ({ Reason: RewardSource.Shop or RewardSource.RealMoney } or { Title: not null }) ? long.MaxValue : mail.Expires;

    private static GameServerMap Describe(Mail mail)
    {
        var entry = new GameServerMap { ["sent_date"] = mail.Sent, ["end_date"] = EndOf(mail), ["title"] = mail.Title ?? "", ["msg"] = mail.Text ?? "" };
        if (mail.Kept is { } gift)
        {
            entry["rew_type"] = (int)(gift.Dragon != null ? RewardType.Dragon : gift.Trust != null ? RewardType.Trust : RewardType.Resource);
            (entry["res_type"], entry["drg_guid"]) = ((int)(gift.Resource ?? ResourceType.Invalid), gift.Dragon ?? gift.Trust ?? "");
            (entry["rew_amnt"], entry["reason"]) = (gift.Amount, (int)mail.Reason);
        }

        return entry;
    }

    private RewardPayload Claim(Mail mail)
    {
        player.Rewards.Source = RewardSource.Gift;
        if (mail.Kept is { Resource: { } resource } kept && player.Wallet.RoomFor(resource) is var room && room < kept.Amount)
        {
            // What still doesn't fit goes on waiting, but for no longer than it would have.
            kept.Amount -= room;
            return room > 0 ? player.Rewards.Give(kept with { Amount = room }) : new RewardPayload();
        }

        var given = (mail.Kept ?? Letter.All[mail.Letter!].Gift) is { } gift ? player.Rewards.Give(gift) : player.Rewards.Give(Letter.All[mail.Letter!].Reward);
        State.Mails.Remove(mail);

        // What there was no room for waits at least as long as the letter would have.
        State.Mails.FindAll(rest => rest is { Kept: not null, Reason: RewardSource.Gift } && rest.Sent == player.Now)
            .ForEach(rest => rest.Expires = Math.Max(rest.Expires, mail.Expires));
        return given;
    }

    private Mail Add(Mail mail, int days)
    {
        mail.Id = ++State.LastId;
        mail.Sent = player.Now;
        mail.Expires = player.Now + (days * TimeSpan.MillisecondsPerDay);
        State.Mails.Add(mail);
        return mail;
    }

    private void ForgetWhatIsOver()
    {
        State.Mails = [.. Mails];
        State.Seen.IntersectWith(Ids);
        State.Claimed.IntersectWith(Ids);
        State.RepeatTimes = State.RepeatTimes.Where(repeat => State.Seen.Contains(repeat.Key)).ToDictionary();
    }

    /// <summary>The game knows each by its name in one place and by its tracking id in another, so here they are the same.</summary>
    private List<ScheduledEvent> Running(string kind) => [.. player.Running(kind).Where(live => live.Entry.MinLevel <= player.PlayerLevel).Select(live =>
    {
        var scheduled = live.ToScheduled();
        scheduled.TrackingId = scheduled.Name;
        FillInAddresses(scheduled.Data);
        return scheduled;
    })];

    private void FillInAddresses(GameServerMap data)
    {
        foreach (var (key, value) in data.ToList())
        {
            if (value is GameServerMap inner)
            {
                FillInAddresses(inner);
            }
            else if (value is string text)
            {
                data[key] = text.Replace(Letter.LanguageMark, player.Account.Language, StringComparison.Ordinal);
            }
        }
    }
}
