// Replaces the vendor's captcha widget. The app starts it in the same way, with the same options and callbacks. To
// solve the puzzle, move the slider to its end (the End key does it, too). The buttons below the slider close the
// puzzle or cause a failure.
//
// Tests can also call the app's callbacks directly: `sandboxCaptcha` contains them.
{
  const texts = {
    cn: ['向右滑动完成验证', '关闭'],
    tw: ['向右滑動完成驗證', '關閉'],
    en: ['Slide to the right', 'Close'],
  }

  const add = (parent, name, properties) =>
    parent.appendChild(Object.assign(document.createElement(name), properties))

  globalThis.initAliyunCaptcha = (options) => {
    const { prefix, region } = globalThis.AliyunCaptchaConfig ?? {}
    if (!prefix || !region) throw new Error('AliyunCaptchaConfig is missing')
    for (const selector of [options.element, options.button]) {
      if (!document.querySelector(selector)) throw new Error(`there is no ${selector}`)
    }
    let popup
    const close = () => popup?.remove()
    const leave = (reason) => {
      close()
      options.onClose(reason)
    }

    /** Passes the proof to the app, and closes the puzzle when the app has checked the proof. */
    const answer = async (result) => {
      const proof = `${options.SceneId}.${result}.${crypto.randomUUID()}`
      if (!options.captchaVerifyCallback) {
        options.success(proof)
        return leave('verifyComplete')
      }
      const { captchaResult, bizResult } = await options.captchaVerifyCallback(proof)
      if (captchaResult) options.success(proof)
      options.onBizResultCallback?.(bizResult)
      leave('verifyComplete')
    }

    const show = () => {
      const [title, closeLabel] = texts[options.language] ?? texts.en
      popup = add(document.body, 'div', { role: 'dialog', ariaLabel: title })
      popup.style.cssText =
        'position:fixed;inset:0;z-index:100000;display:grid;place-content:center;background:#0008;font:16px system-ui'
      const box = add(popup, 'div', {})
      box.style.cssText = 'display:grid;gap:16px;padding:20px;border-radius:8px;background:#fff;color:#222'
      add(box, 'div', { textContent: title })
      const slider = add(box, 'input', { type: 'range', value: '0', ariaLabel: title })
      slider.style.cssText = 'width:260px;height:44px'
      slider.addEventListener('change', () => {
        if (slider.value === '100') return answer('solved')
        slider.value = '0'
        options.fail()
      })
      const buttons = add(box, 'div', {})
      buttons.style.cssText = 'display:flex;gap:16px'
      const offer = (textContent, run) =>
        add(buttons, 'button', {
          type: 'button',
          textContent,
          style: 'min-height:44px;color:#245',
        }).addEventListener('click', run)
      offer(closeLabel, () => leave('userDismiss'))
      offer('Wrong proof', () => answer('guessed'))
      offer('Error', () => options.onError({ code: 'sandbox' }))
      slider.focus()
    }

    globalThis.sandboxCaptcha = options
    options.getInstance({ show, destroyCaptcha: close })
  }
}
