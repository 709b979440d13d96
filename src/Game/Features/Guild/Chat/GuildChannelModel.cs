using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>The guild's channel, whose notices of who comes and goes also keep the list of members true.</summary>
public sealed class GuildChannelModel(string id, GuildModel model) : ChannelModel(id)
{
    public override void AddMessage(ChatMessage message, MessageState state)
    {
        switch (message.Content)
        {
            case UserJoinedGuild joined:
                model.AddMember(joined.MemberId, Rank.Member);
                break;
            case UserLeftGuild left:
                model.RemoveMember(left.MemberId);
                break;
            case UserKickedFromGuild kicked:
                model.KickFromGuild(kicked.MemberId);
                break;
            case GuildLeadershipTransferred transferred:
                model.TransfertMastership(transferred.MemberId);
                break;
        }

        base.AddMessage(message, state);
    }
}
