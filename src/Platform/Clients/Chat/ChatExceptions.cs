/*
 * Carries chat failures as exceptions; BaseResponse.IsValid puts a ChatRequestInvalidException
 * into the answer's Error, so a caller can read the refusal's code.
 */
namespace OmbrelNet.Chat;

public sealed class ChatOfflineException() : Exception("Chat is offline.");

public sealed class InvalidChatChannelAccessException(string? id) : Exception($"You do not have the rights to use this channel ({id})!");

public sealed class ChatRequestInvalidException(ResultCode result) : Exception($"Request failed, received error code {result}")
{
    public ResultCode Result => result;
}
