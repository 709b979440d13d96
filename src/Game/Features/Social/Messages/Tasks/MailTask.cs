using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Task = OmbrelNet.Utilities.Task;

namespace Kelvar;

/// <summary>Sends a command about mail.</summary>
/// <param name="callback">Gets the answer, or none when the command has failed.</param>
public abstract class MailTask<TResponse>(SfcRequest<TResponse> request, Action<TResponse?>? callback) : Task
    where TResponse : SfcResponse
{
    protected override IEnumerator RunImpl()
    {
        yield return request.Send();
        callback?.Invoke(request is { Continue: true, Response: { Ok: true } answer } ? answer : null);
    }
}

/// <summary>Claims what one mail brings.</summary>
public sealed class ConsumeMailWithResourceTask(string mailId, Action<ConsumeMailWithResourceResponse?> callback, Action whenFoundDone)
    : ClaimMailTask<ConsumeMailWithResourceResponse>(() => new ConsumeMailWithResource { MailId = mailId }, [mailId], callback, whenFoundDone);

/// <summary>Claims what all mails bring.</summary>
public sealed class ConsumeAllMailWithResourceTask(List<string> mailIds, Action<ConsumeAllMailWithResourceResponse?> callback, Action whenFoundDone)
    : ClaimMailTask<ConsumeAllMailWithResourceResponse>(static () => new ConsumeAllMailWithResourceRequest(), mailIds, callback, whenFoundDone);

/// <summary>Puts away a mail that only wanted to be read.</summary>
public sealed class ConsumeMailAcknowledgement(string mailId, Action<ConsumeMailAcknowledgedResponse?> callback)
    : MailTask<ConsumeMailAcknowledgedResponse>(new ConsumeMailAcknowledged { MailId = mailId }, callback);

/// <summary>Deletes a letter that brings nothing.</summary>
public sealed class ConsumeMailTask(long messageId) : MailTask<InGameMessagesConsumeResponse>(new InGameMessagesConsumeRequest { MsgId = messageId }, null);
