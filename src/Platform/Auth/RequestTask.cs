using System.Collections;
using Ombrel.Tasks;
using Task = OmbrelNet.Utilities.Task;

namespace OmbrelNet.Authentication;

/// <summary>A task that sends one request, which may take a while to make: the player signs in with a provider first.</summary>
public abstract class RequestTask : Task
{
    private CancellationTokenSource? _building;

    public override void Cancel()
    {
        _building?.Cancel();
        base.Cancel();
    }

    protected IEnumerator BuildRequest<TRequest>(Func<CancellationToken, Task<TRequest>> makeRequest, TaskResult<TRequest> result)
    {
        using var building = _building = new CancellationTokenSource();
        try
        {
            yield return new TaskEnumerator<TRequest>(makeRequest(building.Token), result);
        }
        finally
        {
            _building = null;
        }

        if (result.Error is OperationCanceledException)
        {
            Cancel();
        }
        else if (result.Error != null)
        {
            Error = result.Error;
        }
    }
}
