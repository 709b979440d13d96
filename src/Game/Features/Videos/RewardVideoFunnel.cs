namespace Kelvar;

/// <summary>The steps from the offer of a video to its reward, as they are reported.</summary>
public enum RewardVideoFunnel
{
    AdRequest = 0,
    AdStart = 1,
    AdEnd = 2,
    AdReward = 3,
}
