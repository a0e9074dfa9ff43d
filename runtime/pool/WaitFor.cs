namespace Velmora.Runtime;

public static class WaitFor
{
    /// <summary>Lets that many frames pass: <c>yield return Wait.For(WaitFor.Frames(3))</c>.</summary>
    public static IEnumerable<Wait> Frames(int frameCount)
    {
        for (int i = 0; i < frameCount; i++)
        {
            yield return Wait.Frame;
        }
    }
}
