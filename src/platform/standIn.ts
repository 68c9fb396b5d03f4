import { shallowReactive } from 'vue'
import { inBackground } from './appState'

/** What another app would show on a phone, a browser shows as a sheet that a person can answer. */
export interface StandIn {
  title: string
  text?: string
  picture?: string
  rows?: Array<{ label: string; value: string }>
  link?: string
  confirm: string
  cancel: string
  /** The person may also come back by the task switcher; then the other app never answers. */
  maySwitch?: boolean
}
interface OpenStandIn extends StandIn {
  key: number
  answer(confirmed?: boolean): void
}

export const standIns = shallowReactive<OpenStandIn[]>([])
let last = 0

/**
 * Answers true when the person confirms, and nothing when they come back by the task switcher. Meanwhile the app is in the
 * background, as on a phone.
 */
export const showStandIn = (sheet: StandIn): Promise<boolean | undefined> =>
  inBackground(
    () =>
      new Promise((done) => {
        const key = ++last
        standIns.push({
          ...sheet,
          key,
          answer(confirmed) {
            standIns.splice(
              standIns.findIndex((one) => one.key === key),
              1,
            )
            done(confirmed)
          },
        })
      }),
  )

/** An app that was left by the task switcher never answers. */
export const orNever = <T>(answer: T | undefined): T | Promise<T> => answer ?? new Promise<T>(() => {})

export const askStandIn = (sheet: StandIn): Promise<boolean> => showStandIn(sheet).then(orNever)

/** The back key leaves the other app as its cancel button does; says whether one was open. */
export function leaveStandIn(): boolean {
  const top = standIns.at(-1)
  top?.answer(false)
  return Boolean(top)
}

/**
 * What a laptop can't do by hand stands on `window.phone`, in browsers only.
 * Each capability adds its own members as it loads; `phone.help` prints them all.
 */
export interface PhoneTools {
  readonly help: void
}
declare global {
  interface Window {
    phone?: PhoneTools
  }
}
export function addPhoneTools(tools: Partial<PhoneTools>) {
  if (window.velmoraBridge) return
  window.phone ??= {
    get help() {
      return void import('./phoneHelp').then(({ printHelp }) => printHelp())
    },
  }
  Object.assign(window.phone, tools)
}
