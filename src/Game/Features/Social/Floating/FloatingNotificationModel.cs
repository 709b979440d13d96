using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The floating notifications on screen, and where they come from.</summary>
public sealed class FloatingNotificationModel : IModel
{
    /// <summary>The oldest first.</summary>
    public List<Job> NotificationJobs { get; } = [];

    /// <summary>None until the boot has made it.</summary>
    public RectTransform? NotificationRoot { get; set; }

    public FloatingNotification? NotificationTemplate { get; set; }

    public GenericPool<FloatingNotification>? NotificationPool { get; set; }

    public void Clear()
    {
        NotificationRoot = null;
        NotificationTemplate = null;
        NotificationPool?.Clear();
    }

    /// <summary>One notification that is playing.</summary>
    public sealed class Job
    {
        private const float SecondsToRead = 1.2f;

        private readonly IEnumerator _enumerator;
        private readonly double _start = FrameTime.GameTime;
        private bool _isLeaving;

        public Job(FloatingNotification.Parameters parameters, GenericPool<FloatingNotification> pool)
        {
            Parameters = parameters;
            NotificationInstance = pool.Get();
            _enumerator = NotificationInstance.Play(parameters, pool).ToRecursive();
        }

        public FloatingNotification.Parameters Parameters { get; }

        public FloatingNotification NotificationInstance { get; }

        /// <summary>The screen, and what is open on it, to which the notification belongs. Unknown while the player is still on his way there.</summary>
        public object? Place { get; set; }

        /// <summary>False once it is over.</summary>
        public bool MoveNext() => NotificationInstance.IsAlive && _enumerator.MoveNext();

        /// <summary>The player goes on, and it makes room for what comes now.</summary>
        public void GiveWay()
        {
            if (!_isLeaving && FrameTime.GameTime - _start < SecondsToRead)
            {
                Parameters.Unread?.Invoke();
            }

            Leave();
        }

        public void Leave()
        {
            if (!_isLeaving)
            {
                _isLeaving = true;
                NotificationInstance.Leave();
            }
        }

        public void Interrupt() => NotificationInstance.Interrupt();
    }
}
