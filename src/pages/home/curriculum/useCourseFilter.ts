import { computed, ref, shallowReactive } from 'vue'
import type { FilterOption } from '@/apis/records/catalogue'
import type { ItemId } from '@/store/player'

const FILTER_KINDS = ['column', 'category'] as const
export type FilterKind = (typeof FILTER_KINDS)[number]
const GROUP_TITLES = { column: '按课程筛选', category: '按类别筛选' }

/**
 * The filter on the page with the platform's courses. The user selects either one column, or one category across all
 * columns.
 */
export function useCourseFilter(initialColumnId: ItemId) {
  const options = shallowReactive<Record<FilterKind, FilterOption[]>>({ column: [], category: [] })
  /** One of the two ids is always empty. */
  const selectedIds = shallowReactive<Record<FilterKind, ItemId>>({ column: initialColumnId, category: '' })
  const isPanelOpen = ref(false)

  const isSelected = (kind: FilterKind, { code: id }: FilterOption) => String(id) === String(selectedIds[kind])

  /** The groups of options in the panel. Those without options are left out. */
  const groups = computed(() => {
    const allGroups = FILTER_KINDS.map((kind) => ({ kind, title: GROUP_TITLES[kind], options: options[kind] }))
    return allGroups.filter((group) => group.options.length > 0)
  })

  /** The name of the selected option. Empty until the options are loaded. */
  const selectedLabel = computed(() => {
    for (const kind of FILTER_KINDS) {
      const selectedOption = options[kind].find((option) => isSelected(kind, option))
      if (selectedOption) return selectedOption.value
    }
    return ''
  })

  /** Options that are missing in a response stay as they were. */
  function setOptions(newOptions: Partial<Record<FilterKind, FilterOption[]>>) {
    if (newOptions.column) options.column = newOptions.column
    if (newOptions.category) options.category = newOptions.category
  }

  function select(kind: FilterKind, { code: id }: FilterOption) {
    selectedIds.column = kind === 'column' ? id : ''
    selectedIds.category = kind === 'category' ? id : ''
    isPanelOpen.value = false
  }

  return { selectedIds, isSelected, isPanelOpen, groups, selectedLabel, setOptions, select }
}
