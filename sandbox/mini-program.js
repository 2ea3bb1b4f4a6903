// Replaces the script with which a web page inside a mini program sends messages to the mini program. As in a real mini
// program, the messages are delivered only when the page goes back. Here the parent window receives them.
{
  const posted = []
  globalThis.wx = {
    miniProgram: {
      postMessage: ({ data }) => posted.push(data),
      navigateBack: () => parent.postMessage(posted.splice(0), location.origin),
    },
  }
}
