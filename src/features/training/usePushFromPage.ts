import { useHasUserLeft } from '@/composables'
import { push, type Params } from '@/navigation'

/**
 * Returns a function that opens the next page after a response of the server. It does nothing if the user has left this
 * page while waiting. Call it during setup.
 */
export function usePushFromPage() {
  const hasUserLeft = useHasUserLeft()
  return async function pushFromPage(path: string, query: Params): Promise<void> {
    if (!hasUserLeft()) await push(path, query)
  }
}
