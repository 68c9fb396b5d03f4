import { push, topPage, usePage, type Params } from '@/navigation'

/**
 * Returns a function that opens the next page after a response of the server. It does nothing if the user has left this
 * page while waiting. Call it during setup.
 */
export function usePushFromPage() {
  const page = usePage()
  return async function pushFromPage(path: string, query: Params): Promise<void> {
    if (topPage.value === page) await push(path, query)
  }
}
