import { computed, onScopeDispose, ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import { required, untold, type RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { comesAgain } from '@/utils/lists'
import { asFailure, onceLoggedIn, reason } from './useRecord'

interface Piece<T> {
  rows?: T[] | null
  total?: number
  hasMore?: boolean
}
/** One page of rows. Without `total` or `hasMore` a short page is the last one. */
type PageOfRows<T> = T[] | Piece<T>

export interface Ask<T, F> {
  /** Counts from 1. */
  page: number
  size: number
  /** The last row so far, for servers that page by it. Only a list that asks `inTurn` gets it. */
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
  /** False for rows that the server sends along and nobody is to see. */
  shown?(row: T): boolean
  /** Each page needs the one before it. Else a reload asks for several at once. */
  inTurn?: boolean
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
  /** Changes these fields of a row. A reload that is on its way brings only its other fields. */
  update(key: string | number, change: Partial<T> | ((row: T) => Partial<T>)): void
  /** Takes away a row that has left the server's list. */
  remove(key: string | number): void
  /** A row has left the server's list and stays on screen. Those behind it have moved up, and `more` won't skip one. */
  movedUp(): void
  /** Puts a row that was just written in front, where it stays until a reload brings its own page. */
  add(row: T): void
}

/** No server has to send more rows at once, so a page of so many isn't known to be the last. */
const MOST_ROWS = 50
/** So many pages of a reload are on their way together: on a slow line the last ones would be long in coming. */
const TOGETHER = 4

/** Rows that come page by page: one request at a time, each row once, answers to an earlier filter dropped. */
export function usePaged<T, F = undefined>(options: PagedOptions<T, F>): Paged<T> {
  const { key, size = 10, inTurn, shown = () => true } = options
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
  /** As many pages as the last reload was to bring. */
  let reach = 1
  /** As many as the rows on screen came from, also after a reload that failed. */
  let held = 1
  let filter = options.filter?.() as F
  let gone = false
  /** By how many places the server's rows have moved up since the last page came. */
  let slipped = 0
  /** The last page that the server has sent. Some answer a page behind the last with the last. */
  let latest: T[] = []
  const removed = new Set<string | number>()
  /** What was put in front. */
  const front = new Set<string | number>()
  /** What was changed since the last reload began, whose answer says nothing of it. */
  const changes = new Map<string | number, Partial<T>>()

  const endsAt = (at: number, { rows: found, total: all, hasMore }: Piece<T>) =>
    !found?.length ||
    (hasMore !== undefined ? !hasMore : all !== undefined ? at * size >= all : found.length < Math.min(size, MOST_ROWS))

  const join = (before: T[], more: T[]) => {
    const known = new Set([...before.map(key), ...removed])
    return [...before, ...more.filter((row) => !known.has(key(row)))]
  }

  /** What a reload has brought, after what still has to stay in front. `whole`: what isn't among it has left the list. */
  function renewed(fresh: T[], whole: boolean) {
    const there = new Set(fresh.map(key))
    const ahead = whole ? [] : rows.value.filter((row) => front.has(key(row)) && !there.has(key(row)))
    there.forEach((id) => front.delete(id))
    return [...ahead, ...fresh.map((row) => (changes.has(key(row)) ? { ...row, ...changes.get(key(row)) } : row))]
  }

  /** The pages from `first` to `last`, or to the list's end. What is on screen stays until all of them are there. */
  async function fetchPages(first: number, last: number, mine: number) {
    const anew = page === 0
    const madeUp = slipped
    const asked: Array<ReturnType<typeof options.load>> = []
    const pages: T[][] = []
    let lowest = anew ? undefined : rows.value.at(-1)
    if (anew) {
      latest = []
      changes.clear()
    }
    function ask() {
      const answer = options.load({
        page: first + asked.length,
        size,
        filter,
        isLatest: () => mine === round && !gone,
        last: inTurn ? lowest : undefined,
      })
      answer.catch(() => {}) // nobody waits for one behind the list's end
      asked.push(answer)
    }

    busy.value = true
    failure.value = undefined
    try {
      let at = first
      let found: Piece<T>
      let over: boolean
      let repeated = 0
      for (; ; at++) {
        const ahead = inTurn ? at : Math.max(at, Math.min(last, at + TOGETHER - 1))
        while (first + asked.length <= ahead) ask()
        const answer = await asked[at - first]
        if (mine !== round || gone) return
        found = Array.isArray(answer) ? { rows: answer } : required(answer)
        lowest = found.rows?.at(-1) ?? lowest
        const sent = found.rows ?? []
        const again = found.hasMore === undefined && comesAgain(sent, latest, key)
        latest = sent
        repeated = again ? repeated + 1 : 0
        // Once may be chance: as many new rows have come in above as a page holds.
        over = endsAt(at, found) || repeated > 1
        pages.push(again ? [] : sent.filter(shown))
        // After a page of hidden rows alone nobody would know that there is more.
        if (over || (at >= last && pages.some(({ length }) => length))) break
      }
      rows.value = anew ? renewed(pages.reduce(join, []), over) : pages.reduce(join, rows.value)
      total.value = found.total ?? (anew ? undefined : total.value)
      page = held = at
      ended.value = over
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
    const goesOn = !clear && JSON.stringify(filter) === before
    if (!goesOn) front.clear()
    reach = goesOn && !up && rows.value.length ? held : 1
    page = 0
    removed.clear()
    if (clear) {
      rows.value = []
      answered.value = ended.value = false
    }
    if (up) toTop.value++
    await fetchPages(1, reach, ++round)
  }

  onScopeDispose(() => {
    gone = true
  })
  onceLoggedIn((another) => {
    if (another) front.clear()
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
      const next = Math.max(1, page + 1 - Math.ceil(slipped / size))
      if (page === 0) await fetchPages(1, reach, round)
      else await fetchPages(next, next, round)
    },
    update(id, change) {
      const row = rows.value.find((one) => key(one) === id)
      if (!row) return
      const fields = typeof change === 'function' ? change(row) : change
      changes.set(id, { ...changes.get(id), ...fields })
      edit((all) => all.map((one) => (one === row ? { ...one, ...fields } : one)))
    },
    remove(id) {
      removed.add(id)
      front.delete(id)
      slipped++
      edit((all) => all.filter((row) => key(row) !== id))
    },
    movedUp() {
      slipped++
    },
    add(row) {
      front.add(key(row))
      edit((all) => [row, ...all.filter((one) => key(one) !== key(row))])
    },
  }
}
