/*
 * Sends the command to close a table once the administrator has solved a small sum. Each showing
 * sets a new sum through AskAnew, and the form obtains its call from Check, which gives the call
 * for a right answer and null otherwise.
 */
using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Closes the table at which an administrator is. A small sum keeps it from happening by mistake.</summary>
public sealed class DestroyRoomPopup : AdminForm
{
    private readonly TextBlock resultTxt = new() { Classes = { "heading" } };
    private readonly TextEntry resultField;
    private int result;

    public DestroyRoomPopup()
        : base("report_destroy")
    {
        (Weakest, NeedsArguments, Head) = (UserRole.Administrator, true, resultTxt);
        resultField = Add(new TextEntry("report_sum"));
        Call = Check;
    }

    protected override void OnShown()
    {
        base.OnShown();
        AskAnew();
    }

    private void AskAnew()
    {
        // The upper bound is excluded, so both numbers lie from 1 to 9 and the sum from 2 to 18.
        // Question, result and an emptied field are set together, so they always match.
        var (a, b) = (Random.Shared.Next(1, 10), Random.Shared.Next(1, 10));
        (result, resultTxt.Text, resultField.Text) = (a + b, $"{a} + {b} = ", "");
    }

    private AdminCall? Check()
    {
        bool isNumber = int.TryParse(resultField.Text, out int answer);
        if (isNumber && answer == result)
        {
            return new(AdminToolCommand.DestroyRoom) { [AdminKey.RoomId] = Argument<int>(0), Success = "adtool_done", Failure = "adtool_failed" };
        }

        if (isNumber || resultField.Text.Length == 0)
        {
            AdminCall.TellStaff("report_sum_wrong");
        }

        // A failed try gets a new sum, and null means there is no call to send.
        AskAnew();
        return null;
    }
}
