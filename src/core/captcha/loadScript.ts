/** Adds an outside script to the page. A failed one leaves no trace, so that it can be tried again. */
export function loadScript(address: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script')
    script.async = true
    script.src = address
    script.addEventListener('load', () => resolve())
    script.addEventListener('error', () => {
      script.remove()
      reject(new Error(`could not load ${address}`))
    })
    document.head.append(script)
  })
}
