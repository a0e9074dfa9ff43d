// The callbacks of nearly every request to the server. The first gets the feature's answer, good or bad, with the result in it. The second is called
// when there was no answer, or with an empty one when the same was asked a moment ago.
global using AnswerCallback = System.Action<Velmora.Client.CustomOperationResponse>;
global using ErrorCallback = System.Action<Velmora.Client.CustomOperationResponse?>;
