import { computed, ref, shallowReactive, shallowRef } from 'vue'
import type { FilterOption } from '@/apis/records/catalogue'
import type { ItemId } from '@/apis/records/common'

const FILTER_KINDS = ['column', 'category'] as const
export type FilterKind = (typeof FILTER_KINDS)[number]
const GROUP_TITLES = { column: '按课程筛选', category: '按类别筛选' }

/**
 * The filter on the page with the platform's courses. The user selects either one column, or one category across all
 * columns.
 */
export function useCourseFilter(initialColumnId: ItemId) {
  const options = shallowReactive<Record<FilterKind, FilterOption[]>>({ column: [], category: [] })
  /** The id is empty if the page was opened without a column, and until the user selects something. */
  const selected = shallowRef<{ kind: FilterKind; id: ItemId }>({ kind: 'column', id: initialColumnId })
  const isPanelOpen = ref(false)

  /** The id for the server. Empty if the user has selected an option of the other kind. */
  const getSelectedId = (kind: FilterKind) => (selected.value.kind === kind ? selected.value.id : '')

  const isSelected = (kind: FilterKind, option: FilterOption) =>
    kind === selected.value.kind && String(option.code) === String(selected.value.id)

  /** The groups of options in the panel. Those without options are left out. */
  const groups = computed(() => {
    const allGroups = FILTER_KINDS.map((kind) => ({ kind, title: GROUP_TITLES[kind], options: options[kind] }))
    return allGroups.filter((group) => group.options.length > 0)
  })

  /** The name of the selected option. Empty until the options are loaded. */
  const selectedLabel = computed(() => {
    const { kind } = selected.value
    return options[kind].find((option) => isSelected(kind, option))?.value ?? ''
  })

  /** Options that are missing in a response stay as they were. */
  function setOptions(newOptions: Partial<Record<FilterKind, FilterOption[]>>) {
    if (newOptions.column) options.column = newOptions.column
    if (newOptions.category) options.category = newOptions.category
  }

  function select(kind: FilterKind, option: FilterOption) {
    selected.value = { kind, id: option.code }
    isPanelOpen.value = false
  }

  return { getSelectedId, isSelected, isPanelOpen, groups, selectedLabel, setOptions, select }
}
