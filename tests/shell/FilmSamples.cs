/*
 * Adds a sample for each shot of each film as soon as the assembly is loaded, and plays the film
 * up to that shot when the sample is drawn.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;

namespace Velmora.Tests;

/// <summary>Each picture of the films that pay a reward.</summary>
internal static class FilmSamples
{
    [ModuleInitializer]
    internal static void Add()
    {
        foreach (var film in Film.All)
        {
            for (int i = 0; i < film.Shots.Length; i++)
            {
                // The loop's i would have run to the end before the sample is drawn.
                int shot = i;
                Sample.Add(new Sample($"film-{film.Name}-{i + 1}", w =>
                {
                    w.Game.Stage.Top.Children.Add(new FilmView(film, static () => { }, static () => { }));
                    w.Step();
                    // Halfway into a shot of 2.4 seconds: the third is taken at 6.0.
                    w.Pass((shot * 2.4) + 1.2);
                }));
            }
        }
    }
}
