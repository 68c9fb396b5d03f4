import { computed, onScopeDispose, ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import { required, untold, type RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { asFailure, onceLoggedIn, reason } from './useRecord'

/** One page of rows. Without `total` or `hasMore` a short page is the last one. */
type PageOfRows<T> = T[] | { rows?: T[] | null; total?: number; hasMore?: boolean }

export interface Ask<T, F> {
  /** Counts from 1. */
  page: number
  /** As many as a page holds; a reload that keeps the place asks for all rows at once. */
  size: number
  /** The last row so far, for servers that page by it. */
  last?: T
  /** As it stood when the list was last reloaded. */
  filter: F
  /** False once a reload has overtaken this request: ask before keeping anything of its answer beside the rows. */
  isLatest(): boolean
}

export interface PagedOptions<T, F> {
  /** No answer at all is a failure; a record without `rows` is an empty page. */
  load(ask: Ask<T, F>): Promise<PageOfRows<T> | null | undefined>
  key(row: T): string | number
  size?: number
  /** Read when the list reloads, not while somebody types. */
  filter?: () => F
  /** `false` waits for the first `reload`. */
  now?: boolean
}

export interface Paged<T> {
  rows: Readonly<ShallowRef<T[]>>
  key(row: T): string | number
  total: Readonly<Ref<number | undefined>>
  busy: Readonly<Ref<boolean>>
  /** Why the last page didn't come. */
  failed: Readonly<Ref<string>>
  /** The same for the code: a refusal has a `code`, a lost network none. */
  failure: Readonly<ShallowRef<RequestError | undefined>>
  ended: Readonly<Ref<boolean>>
  /** Answered, and there is nothing. */
  empty: Readonly<Ref<boolean>>
  /** Counts the reloads that ask the list to stand at its top. */
  toTop: Readonly<Ref<number>>
  /**
   * Anew, with as many rows as are shown, so that the member stays where they are. `toTop`, `clear` and another filter
   * begin at the first page. The old rows stay until the new ones are there, unless `clear`.
   */
  reload(how?: { clear?: boolean; toTop?: boolean }): Promise<void>
  more(): Promise<void>
  /** Changes the row of this key. */
  update(key: string | number, change: Partial<T> | ((row: T) => T)): void
  /** Takes away a row that has left the server's list. */
  remove(key: string | number): void
  /** A row has left the server's list and stays on screen. Those behind it have moved up, and `more` won't skip one. */
  movedUp(): void
  /** Puts a row that was just written in front. */
  add(row: T): void
}

/** Rows that come page by page: one request at a time, each row once, answers to an earlier filter dropped. */
export function usePaged<T, F = undefined>(options: PagedOptions<T, F>): Paged<T> {
  const { key, size = 10 } = options
  const rows = shallowRef<T[]>([])
  const total = ref<number>()
  const busy = ref(false)
  const failure = shallowRef<RequestError>()
  const ended = ref(false)
  const answered = ref(false)
  const toTop = ref(0)
  let round = 0
  /** None after a reload that failed. */
  let page = 0
  /** As many pages as the last reload has asked for. */
  let asked = 1
  let filter = options.filter?.() as F
  let gone = false
  /** By how many places the server's rows have moved up since the last page came. */
  let slipped = 0
  const removed = new Set<string | number>()

  async function fetchPage(next: number, mine: number, places = 1) {
    const anew = page === 0
    const madeUp = slipped
    busy.value = true
    failure.value = undefined
    try {
      const answer = await options.load({
        page: next,
        size: size * places,
        filter,
        isLatest: () => mine === round && !gone,
        last: anew ? undefined : rows.value[rows.value.length - 1],
      })
      if (mine !== round || gone) return
      const found = Array.isArray(answer) ? { rows: answer } : required(answer)
      const fresh = found.rows ?? []
      const before = anew ? [] : rows.value
      const known = new Set([...before.map(key), ...removed])
      rows.value = [...before, ...fresh.filter((row) => !known.has(key(row)))]
      total.value = found.total
      // A server may send fewer rows at once than a reload asks for.
      page = places > 1 ? Math.max(1, Math.ceil(fresh.length / size)) : next
      ended.value =
        fresh.length === 0 ||
        (found.hasMore !== undefined
          ? !found.hasMore
          : found.total !== undefined
            ? page * size >= found.total
            : fresh.length < size || (places > 1 && fresh.length % size > 0))
      slipped -= madeUp
      answered.value = true
    } catch (error) {
      if (mine !== round) return
      failure.value = asFailure(error)
      ended.value = false // `more` tries it again
      if (anew && rows.value.length) toast(untold(error)) // at the end of the old rows nobody would see it
    } finally {
      if (mine === round) busy.value = false
    }
  }

  async function reload({ clear = false, toTop: up = false } = {}) {
    const before = JSON.stringify(filter)
    filter = options.filter?.() as F
    const stays = !clear && !up && JSON.stringify(filter) === before
    asked = stays ? Math.max(1, Math.ceil(rows.value.length / size)) : 1
    page = 0
    removed.clear()
    if (clear) {
      rows.value = []
      answered.value = ended.value = false
    }
    if (up) toTop.value++
    await fetchPage(1, ++round, asked)
  }

  onScopeDispose(() => {
    gone = true
  })
  onceLoggedIn((another) => {
    if (failure.value || (another && answered.value)) void reload()
  })
  if (options.now !== false) void reload()

  const edit = (change: (all: T[]) => T[]) => {
    rows.value = change(rows.value)
  }
  return {
    rows,
    key,
    total,
    busy,
    failure,
    failed: computed(() => (failure.value ? reason(failure.value) : '')),
    ended,
    toTop,
    reload,
    empty: computed(() => answered.value && rows.value.length === 0),
    async more() {
      if (busy.value || ended.value) return
      if (page === 0) await fetchPage(1, round, asked)
      else await fetchPage(Math.max(1, page + 1 - Math.ceil(slipped / size)), round)
    },
    update: (id, change) =>
      edit((all) =>
        all.map((row) => (key(row) !== id ? row : typeof change === 'function' ? change(row) : { ...row, ...change })),
      ),
    remove(id) {
      removed.add(id)
      slipped++
      edit((all) => all.filter((row) => key(row) !== id))
    },
    movedUp() {
      slipped++
    },
    add: (row) => edit((all) => [row, ...all.filter((one) => key(one) !== key(row))]),
  }
}
