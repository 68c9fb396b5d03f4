import type { PagedListState } from '@/composables'

/**
 * Call this after a change to something that the server sends along with a list, such as the post with its comments. If
 * a request is running, it was sent before the change and its response would undo the change on screen, so a new
 * request replaces it.
 */
export function replaceRunningRequest<Row>({ isFetching, reload }: Pick<PagedListState<Row>, 'isFetching' | 'reload'>) {
  if (isFetching.value) void reload()
}
