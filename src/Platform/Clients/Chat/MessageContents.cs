/*
 * Defines the contents that a ChatMessage can hold. UserContent is made straight from a user's
 * line, while SystemMessageParser makes the others: it finds the class by its TypeId, creates it
 * empty and fills the members that have a wire name from the payload. A new kind therefore needs a
 * parameterless constructor, a TypeId and a registration with the parser, or its lines stay
 * RawSystemContent.
 */
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Chat;

/// <summary>What a line of the chat says.</summary>
public interface IMessageContent;

public sealed record UserContent(long Sender, string Text) : IMessageContent;

/// <summary>A line of the system that this version cannot read.</summary>
public sealed record RawSystemContent(string Type, GameServerMap Fields) : IMessageContent;

public sealed class MessageBlocked : IMessageContent
{
    public const string TypeId = "core.msg.block";

    [SfcParameter("i")] public Guid MessageId { get; set; }
}

/// <summary>Something has happened to a member of the guild.</summary>
public abstract class GuildMessage : IMessageContent
{
    [SfcParameter("sa")] public long MemberId { get; set; }
}

public sealed class UserJoinedGuild : GuildMessage
{
    public const string TypeId = "core.guild.join";

    /// <summary>
    /// Null when the payload has no "sia", which keeps a missing member apart from an id of 0. A
    /// kick has the same key, but not as optional.
    /// </summary>
    [SfcParameter("sia", optional: true)] public long? ChangeMemberId { get; set; }
}

public sealed class UserLeftGuild : GuildMessage
{
    public const string TypeId = "core.guild.leave";
}

public sealed class UserKickedFromGuild : GuildMessage
{
    public const string TypeId = "core.guild.kick";

    [SfcParameter("sia")] public long ChangeMemberId { get; set; }
}

public sealed class GuildLeadershipTransferred : GuildMessage
{
    public const string TypeId = "core.guild.leadchg";
}

/// <summary>
/// Promotion and demotion carry the same fields, so only the class, chosen by TypeId, tells which
/// of the two happened.
/// </summary>
public abstract class UserRoleChanged : GuildMessage
{
    [SfcParameter("sia")] public long ChangedMemberId { get; set; }
    [SfcParameter("rid")] public long RoleId { get; set; }
}

public sealed class UserPromoted : UserRoleChanged
{
    public const string TypeId = "core.guild.promote";
}

public sealed class UserDemoted : UserRoleChanged
{
    public const string TypeId = "core.guild.demote";
}
