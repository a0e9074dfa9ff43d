// What nearly every question to the server takes. The first hears the feature's answer, good or bad: its result stands in the
// answer. The second hears that there was none, or gets an empty one when the same was asked a moment ago.
global using AnswerCallback = System.Action<Velmora.Client.CustomOperationResponse>;
global using ErrorCallback = System.Action<Velmora.Client.CustomOperationResponse?>;
