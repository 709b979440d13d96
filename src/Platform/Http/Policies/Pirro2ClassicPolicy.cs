using Ombrel.Support;
using Polly;
using Polly.Retry;

namespace OmbrelNet.Framework;

/// <summary>Registers one policy. A game replaces it by providing this service with a higher priority.</summary>
public interface IPolicySetUp<T>
{
    void SetUp(IPolicyRegistry registry);
}

/// <summary>These services refuse a token that is just being renewed: while there is a session, it is worth trying again.</summary>
[Service(typeof(IPolicySetUp<Pirro2ClassicPolicy>))]
[method: Inject]
public sealed class Pirro2ClassicPolicy(IConnectivity connectivity, TimeProvider clock) : IPolicySetUp<Pirro2ClassicPolicy>
{
    private const int Forbidden = 403;

    public void SetUp(IPolicyRegistry registry) => registry.SetPolicy(
        Routes.Pirro2,
        new ResiliencePipelineBuilder<ResponseInstruction> { TimeProvider = clock }
            .AddRetry(new RetryStrategyOptions<ResponseInstruction>
            {
                ShouldHandle = attempt => ValueTask.FromResult(
                    attempt.Outcome.Result?.ResponseCode == Forbidden && connectivity.Pirro2 != ConnectivityState.Disconnected),
                MaxRetryAttempts = 3,
                Delay = TimeSpan.FromSeconds(2),
                BackoffType = DelayBackoffType.Exponential,
            })
            .Build());
}

/// <summary>Has the framework's own policies registered when it starts.</summary>
[Service(typeof(DefaultPolicySetup))]
public sealed class DefaultPolicySetup
{
    [Inject]
    public DefaultPolicySetup(IPolicyRegistry policyRegistry, IPolicySetUp<Pirro2ClassicPolicy> setUp) => setUp.SetUp(policyRegistry);
}
