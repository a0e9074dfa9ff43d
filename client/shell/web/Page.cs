/*
 * Turns a page's HTML into a flat list of blocks in one pass over its tags. Read keeps the text
 * between two tags only while a known block is open: Add turns it into pieces, and End stores them
 * as a block. Blocks never nest in the result, since each block tag ends the one before.
 */
using System.Net;
using System.Text.RegularExpressions;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A paragraph, heading or entry of a list.</summary>
public sealed record PageBlock(string Kind, IReadOnlyList<TextPiece> Pieces);

/// <summary>What the game reads of a page of its server: headings, paragraphs, lists and links. All else of it is left out.</summary>
public static partial class Page
{
    private static readonly string[] Blocks = ["h1", "h2", "p", "li"];

    public static List<PageBlock> Read(string html)
    {
        var blocks = new List<PageBlock>();
        var pieces = new List<TextPiece>();
        string? kind = null, link = null;
        int at = 0;
        foreach (Match tag in Tag().Matches(html))
        {
            string name = tag.Groups["name"].Value.ToLowerInvariant();
            if (kind != null)
            {
                Add(html[at..tag.Index]);
            }

            at = tag.Index + tag.Length;
            if (name == "a")
            {
                link = tag.Groups["end"].Success ? null : WebUtility.HtmlDecode(tag.Groups["link"].Value);
            }
            else if (Blocks.Contains(name))
            {
                // Runs for opening tags too, so a block whose end tag is missing is still stored
                // before the next one begins.
                End();
                kind = tag.Groups["end"].Success ? null : name;
            }
        }

        End();
        return blocks;

        void Add(string text)
        {
            // Spaces are collapsed before decoding, so a non-breaking space written as an entity
            // survives. A lone space stays a piece and keeps the words around a tag apart.
            string words = WebUtility.HtmlDecode(Space().Replace(text, " "));
            if (words.Length > 0)
            {
                pieces.Add(new(words) { Link = link, IsBold = link != null });
            }
        }

        void End()
        {
            if (kind != null && pieces.Count > 0)
            {
                blocks.Add(new(kind, pieces));
                // A new list, because the stored block holds the old one and clearing that would
                // empty the block.
                pieces = [];
            }

            link = null;
        }
    }

    [GeneratedRegex("""<(?<end>/)?(?<name>[a-zA-Z][a-zA-Z0-9]*)(?:[^>]*?\shref="(?<link>[^"]*)")?[^>]*>""")]
    private static partial Regex Tag();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Space();
}
