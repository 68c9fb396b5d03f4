import { onAppState } from './appState'

/** Long enough for another app's answer to arrive after the member. */
const ANSWER_MS = 3000

/** Runs each time the member has come back by hand, so that no answer of the other app is to be expected any more. */
export function onReturnByHand(run: () => void, patience = ANSWER_MS): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = onAppState((isBack) => {
    clearTimeout(timer)
    if (isBack) timer = setTimeout(run, patience)
  })
  return () => {
    clearTimeout(timer)
    stop()
  }
}

/** The other app's answer, or `unheard` once the member has come back by hand: then there will never be one. */
export function answerOr<T>(answer: Promise<T>, unheard: T, patience?: number): Promise<T> {
  let stop = () => {}
  const returned = new Promise<T>((done) => {
    stop = onReturnByHand(() => done(unheard), patience)
  })
  return Promise.race([answer, returned]).finally(stop)
}
