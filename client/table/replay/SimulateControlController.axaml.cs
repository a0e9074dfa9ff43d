/*
 * Holds the moment of a recorded hand that is shown, CurrentTs, and moves it through the range
 * given to SetUp. While playing, OnFrame adds the time of the frame times the speed; pressing or
 * dragging the slider sets the moment directly and holds playback until release. Both ways end in
 * OnUpdateFillImg, which brings the slider and the time text into line.
 */
using Velmora.Runtime;

namespace Velmora.Client;

public enum SimulateSpeedEnum
{
    X1 = 1, X2 = 2, X4 = 4,
}

/// <summary>Plays a recorded hand, stops it, and moves through its time, which all that is shown follows.</summary>
public partial class SimulateControlController : View
{
    /// <summary>
    /// GetValues sorts by value, so the neighbours in this array are the next slower and the next
    /// faster speed.
    /// </summary>
    private static readonly SimulateSpeedEnum[] Speeds = Enum.GetValues<SimulateSpeedEnum>();
    private bool isPress;
    private long startTs;
    private long endTs;

    public SimulateControlController()
    {
        InitializeComponent();
        SimulateSpeed = SimulateSpeedEnum.X1;
        customSlider.onPointerDown = () =>
        {
            isPress = true;
            OnDrag();
        };
        customSlider.onDrag = OnDrag;
        customSlider.onPointerUp = () => isPress = false;
        playBtn.Click += (_, _) => PressPlay();
        speedUpBtn.Click += (_, _) => PressSpeedUp();
        speedDownBtn.Click += (_, _) => PressSpeedDown();
    }

    public bool IsPlaying
    {
        get;
        private set
        {
            field = value;
            playBtn.Sign = value ? "pause" : "play";
        }
    }

    /// <summary>How many times faster than it was.</summary>
    public int Speed => (int)SimulateSpeed;

    public SimulateSpeedEnum SimulateSpeed
    {
        get;
        private set
        {
            field = value;
            speedTxt.Text = value.ToString();
            speedDownBtn.IsEnabled = value != Speeds[0];
            speedUpBtn.IsEnabled = value != Speeds[^1];
        }
    }

    /// <summary>The time that is shown, by the server's clock.</summary>
    public double CurrentTs { get; private set; }

    /// <summary>A new range of time, from its start. The speed stays.</summary>
    public void SetUp(bool isPlaying, long startTs, long endTs)
    {
        (this.startTs, this.endTs, CurrentTs, IsPlaying) = (startTs, endTs, startTs, isPlaying);
        customSlider.Maximum = endTs - startTs;
        OnUpdateFillImg();
    }

    public void PressPlay() => IsPlaying = !IsPlaying;

    public void PressSpeedUp() => Change(1);

    public void PressSpeedDown() => Change(-1);

    protected override void OnFrame()
    {
        if (IsPlaying && !isPress && CurrentTs < endTs)
        {
            Loop.Hurry();
            // Seconds become ms of the record: a frame of 0.016 s at X4 adds 64. The last one may
            // pass endTs by part of a frame, after which the condition above stops the clock.
            CurrentTs += Loop.Delta * 1000 * Speed;
            OnUpdateFillImg();
        }
    }

    /// <summary>
    /// Without this, a press whose release never arrives would keep playback held.
    /// </summary>
    protected override void OnDisabled() => isPress = false;

    /// <summary>
    /// The clamp keeps the ends in place: from X4, index 2, one step up gives 3 and falls back to
    /// 2.
    /// </summary>
    private void Change(int by) => SimulateSpeed = Speeds[Math.Clamp(Array.IndexOf(Speeds, SimulateSpeed) + by, 0, Speeds.Length - 1)];

    private void OnDrag()
    {
        CurrentTs = startTs + (long)customSlider.Value;
        OnUpdateFillImg();
    }

    private void OnUpdateFillImg()
    {
        customSlider.Value = (long)CurrentTs - startTs;
        remainTimerTxt.Text = $"{Minutes((long)CurrentTs - startTs)} / {Minutes(endTs - startTs)}";
    }

    /// <summary>
    /// Whole seconds, rounded down: 83 500 ms gives 01:23.
    /// </summary>
    private static string Minutes(long ms) => $"{ms / 60_000:00}:{ms / 1000 % 60:00}";
}
