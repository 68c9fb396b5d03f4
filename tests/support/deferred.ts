/** Creates a promise that the test resolves itself, for example to decide when a response arrives. */
export function createDeferred<T = void>() {
  let resolve!: (value: T) => void
  const promise = new Promise<T>((resolvePromise) => {
    resolve = resolvePromise
  })
  return { promise, resolve }
}
