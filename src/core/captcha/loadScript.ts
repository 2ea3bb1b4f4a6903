/** Loads a script from another server. If that fails, the caller can try again. */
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
