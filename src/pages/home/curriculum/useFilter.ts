/*
 * Holds the options and the current choice of a filter with two kinds, and derives the visible
 * groups and the label from them. `offer` fills in the options, and `choose` replaces the choice
 * and closes the panel.
 */
import { computed, ref, shallowReactive } from 'vue'
import type { Option } from '@/apis/records/catalogue'
import type { ItemId } from '@/store/player'

type Kind = 'column' | 'category'

/** The catalogue shows one column, or one category of all columns. */
export function useFilter(columnId: ItemId) {
  const options = shallowReactive<Record<Kind, Option[]>>({ column: [], category: [] })
  const chosen = shallowReactive<Record<Kind, ItemId>>({ column: columnId, category: '' })
  // Compares as strings, so an id `5` matches a code `'5'`.
  const isChosen = (kind: Kind, { code }: Option) => String(code) === String(chosen[kind])
  const open = ref(false)

  return {
    chosen,
    open,
    isChosen,
    groups: computed(() =>
      [
        { kind: 'column' as const, title: '按课程筛选', options: options.column },
        { kind: 'category' as const, title: '按类别筛选', options: options.category },
      ].filter((group) => group.options.length),
    ),
    label: computed(
      () =>
        (['column', 'category'] as const).flatMap((kind) => options[kind].filter((one) => isChosen(kind, one)))[0]
          ?.value ?? '',
    ),
    /** What an answer leaves out stays as it was. */
    offer(found: Partial<Record<Kind, Option[]>>) {
      // An empty list isn't left out: it replaces the old options, and `groups` then drops that
      // kind.
      for (const kind of ['column', 'category'] as const) options[kind] = found[kind] ?? options[kind]
    },
    choose(kind: Kind, { code }: Option) {
      // `[kind]` must come last to override its blank: category 7 gives `{ column: '', category: 7
      // }`, so the two kinds never both keep an id.
      Object.assign(chosen, { column: '', category: '', [kind]: code })
      open.value = false
    },
  }
}
