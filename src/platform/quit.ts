import { callNative, isPackagedApp } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    quit(): void
  }
}

/** Closes the app. */
export function quit() {
  if (isPackagedApp()) {
    void callNative('quit')
    return
  }
  window.close()
  // Browsers close only windows that a script has opened. In all others, this message takes the place of the app.
  document.body.textContent = '应用已退出。重新打开页面即可再次启动。'
  document.body.style.cssText = 'display: grid; place-items: center; color: var(--text-soft)'
}
