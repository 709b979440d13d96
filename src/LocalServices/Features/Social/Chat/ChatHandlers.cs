using OmbrelNet.Chat;
using OmbrelNet.WebServices;
using Social;

namespace Kelvar.LocalServices.Features;

/// <summary>Gives members the key to their guild's chat.</summary>
internal sealed class ChatWebCommands(ServiceWorld world) : IWebFeature
{
    public void Offer(WebCommandTable commands) => commands.Add("guildChatRoom", GetChannel);

    private GetGuildChatChannelResponse GetChannel(WebCall call)
    {
        if (world.Guilds.Of(call.Player.Id) is not { } guild)
        {
            return new() { FailureReason = GetGuildChatChannelResponse.FailureReasonCode.NotInAGuild };
        }

        var (key, end) = world.ChatKeys.Issue(call.Player.Id, guild.Id);
        return new() { ChannelInfo = new() { ChannelId = ChatRoom.ChannelOf(guild.Id), AccessToken = key, CanWrite = true, ExpirationTimestamp = end } };
    }
}

/// <summary>Passes over keys that are no good: that of a former guild is still sent.</summary>
internal sealed class SubscribeToChannelHandler : SideCommandHandler<SubscribeToChannelRequest, SubscribeToChannelResponse>
{
    protected override SubscribeToChannelResponse Handle(SubscribeToChannelRequest request, Session session)
    {
        var (world, keys) = (session.World, new List<string>());
        foreach (var key in request.Tokens.Distinct())
        {
            if (world.ChatKeys.Check(key, session.AccountId, out var guildId) == ResultCode.Success)
            {
                // What was said before belongs to the history.
                world.Due.WakeAt<ChatTalk>(ChatTalk.CatchUp(world, guildId));
                keys.Add(key);
            }
        }

        session.Note<ChatRoom.Subscription>().Keys = keys;
        return new SubscribeToChannelResponse();
    }
}

internal sealed class PostMessageHandler : SideCommandHandler<PostMessageRequest, PostMessageResponse>
{
    protected override PostMessageResponse Handle(PostMessageRequest request, Session session)
    {
        var world = session.World;
        if (world.ChatKeys.Check(request.ChannelToken, session.AccountId, out var guildId) is not ResultCode.Success and var refusal)
        {
            return new PostMessageResponse { Result = refusal };
        }

        if (string.IsNullOrWhiteSpace(request.Message) || request.Message.Length > GuildRules.LongestMessage)
        {
            return new PostMessageResponse { Result = ResultCode.MissingRights };
        }

        var room = new ChatRoom(world, guildId);
        var time = Math.Max(world.Now, (room.Log.Lines.LastOrDefault()?.Time ?? 0) + 1);
        var line = new ChatLine(time, session.AccountId!.Value, string.Concat(request.Message.Select(letter => char.IsControl(letter) ? ' ' : letter)));
        if (Moderation.Refuses(line.Text))
        {
            room.Refuse(line, session);
        }
        else
        {
            room.Log.Language = request.Language is { Length: 2 } language ? language : room.Log.Language;
            room.Post(line);
            ChatTalk.Answer(world, guildId, line);
        }

        return new PostMessageResponse { Identifier = line.Id };
    }
}

internal sealed class GetMessageHistoryHandler : SideCommandHandler<GetMessageHistoryRequest, GetMessageHistoryResponse>
{
    protected override GetMessageHistoryResponse Handle(GetMessageHistoryRequest request, Session session)
    {
        var result = session.World.ChatKeys.Check(request.ChannelToken, session.AccountId, out var guildId);
        if (result == ResultCode.Success)
        {
            session.World.Online.Push(session, new ChatRoom(session.World, guildId).GetPage(request.PaginationToken, session.Account.Language));
        }

        return new GetMessageHistoryResponse { Result = result };
    }
}

internal sealed class ReportMessageHandler : SideCommandHandler<ReportMessageRequest, ReportMessageResponse>
{
    protected override ReportMessageResponse Handle(ReportMessageRequest request, Session session)
    {
        var reporter = session.AccountId!.Value;
        if (session.World.Guilds.Of(reporter) is not { } guild || ChatRoom.ChannelOf(guild.Id) != request.ChannelToken)
        {
            throw new CommandException("Only members report what is said in a guild.", CommandException.ServerError);
        }

        new ChatRoom(session.World, guild.Id).Report(request.MessageId, reporter);
        return new ReportMessageResponse();
    }
}
