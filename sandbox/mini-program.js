// Stands in for the script kit of a mini-program host. What is posted arrives when the page goes back, as with the
// real one: here the window around the page gets it.
{
  const posted = []
  globalThis.wx = {
    miniProgram: {
      postMessage: ({ data }) => posted.push(data),
      navigateBack: () => parent.postMessage(posted.splice(0), location.origin),
    },
  }
}
