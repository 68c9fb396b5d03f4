import { callPhone, isPackagedApp } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    statusBarText(color: 'light' | 'dark'): void
  }
}

/** Sets the colour of the clock and icons above the app. It stays until the next call. */
export function setStatusBarTextColor(color: 'light' | 'dark') {
  if (isPackagedApp()) {
    void callPhone('statusBarText', color)
    return
  }
  // Browsers choose the text's colour themselves, to suit that of the bar.
  const barColor = color === 'light' ? '#000000' : '#ffffff'
  document.querySelector('meta[name=theme-color]')?.setAttribute('content', barColor)
}
