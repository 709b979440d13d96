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

    /// <summary>News that came while the player had something else to read.</summary>
    public FloatingNotification.Parameters? WaitingNews { get; set; }

    /// <summary>What the player has yet to read to its end.</summary>
    public FloatingNotification.Parameters? News => WaitingNews ?? NotificationJobs.Find(static job => job.Parameters.IsNews)?.Parameters;

    /// <summary>None until the boot has made it.</summary>
    public RectTransform? NotificationRoot { get; set; }

    public FloatingNotification? NotificationTemplate { get; set; }

    public GenericPool<FloatingNotification>? NotificationPool { get; set; }

    public void Clear()
    {
        NotificationRoot = null;
        NotificationTemplate = null;
        WaitingNews = null;
        NotificationPool?.Clear();
    }

    /// <summary>One notification that is playing.</summary>
    public sealed class Job
    {
        /// <summary>Nothing lies below it there.</summary>
        private const float SecondsInSky = 5.2f;

        /// <summary>Of the time to read it, for who reads on where he has been interrupted.</summary>
        private const float ShareOfFamiliar = 0.4f;

        private readonly IEnumerator _enumerator;
        private readonly float _secondsToRead;
        private double _start = FrameTime.WatchedTime;

        public Job(FloatingNotification.Parameters parameters, GenericPool<FloatingNotification> pool)
        {
            (Parameters, _secondsToRead) = (parameters, parameters.SecondsToRead * (parameters.IsFamiliar ? ShareOfFamiliar : 1));
            NotificationInstance = pool.Get();
            _enumerator = NotificationInstance.Play(parameters, pool).ToRecursive();
        }

        public FloatingNotification.Parameters Parameters { get; }

        public FloatingNotification NotificationInstance { get; }

        /// <summary>The screen, and what is open on it, to which the notification belongs. Unknown while the player is still on his way there.</summary>
        public object? Place { get; set; }

        public bool IsLeaving { get; private set; }

        /// <summary>Whether it has been on the screen for a frame. While its screen slides in it hasn't.</summary>
        public bool IsSeen => NotificationInstance.HasCome;

        public bool IsRead => Age >= _secondsToRead;

        private double Age => FrameTime.WatchedTime - _start;

        /// <summary>False once it is over.</summary>
        public bool MoveNext()
        {
            if (!IsSeen)
            {
                _start = FrameTime.WatchedTime;
            }

            if (Age >= Math.Max(Parameters.SecondsToRead, Parameters.IsInSky ? SecondsInSky : 0))
            {
                Leave();
            }

            return NotificationInstance.IsAlive && _enumerator.MoveNext();
        }

        /// <summary>The player goes on, and it makes room for what comes now.</summary>
        public void GiveWay()
        {
            if (!IsLeaving && !Parameters.IsFollowed && Age < Parameters.SecondsToGlance)
            {
                Parameters.Unread?.Invoke();
            }

            Leave();
        }

        /// <summary>To come again later.</summary>
        public FloatingNotification.Parameters SetAside()
        {
            Parameters.IsFamiliar |= Age >= Parameters.SecondsToGlance;
            return Parameters;
        }

        public void Leave()
        {
            if (!IsLeaving)
            {
                IsLeaving = true;
                NotificationInstance.Leave();
            }
        }

        public void Interrupt() => NotificationInstance.Interrupt();
    }
}
