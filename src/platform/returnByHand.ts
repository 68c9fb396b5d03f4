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
