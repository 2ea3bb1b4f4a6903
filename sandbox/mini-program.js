// Stands in for the script that a mini program gives to the pages inside it. As there, posted messages are delivered
// only when the page goes back. Here the parent window receives them.
{
  const posted = []
  globalThis.wx = {
    miniProgram: {
      postMessage: ({ data }) => posted.push(data),
      navigateBack: () => parent.postMessage(posted.splice(0), location.origin),
    },
  }
}
