/**
 * What pages use together comes in one file: eighty small ones cost a cheap phone more than their bytes.
 * A file belongs to the first row that names it, or that needs it.
 */
const SHARED: Record<string, string[]> = {
  kit: [
    'composables/(?!index|detectNewRow|useCancelableTask|useDraft|useLeaveGuard|useSubmission|useTextSubmission)',
    'components/(Avatar|Badge|Cards|EmptyState|Popup|Request(Page|View)|prompts/(Dialog|Overlay)\\.|tabs/)',
    'components/form/(FixedBar|InfoRow|RowGroup)',
    'services/(phone|imagePreview|leavePage|campaign|studyTime)\\.',
    'platform/keyboard',
    'utils/(emoji|html|phone|prices|text|truncate|versions)\\.',
  ],
  // Asked at every start; what sells needs it too, and would keep it in its own large file.
  version: ['services/update/onlineVersion'],
  handovers: ['services/(handovers|paidFlags)\\.'],
  player: ['components/player/(GlobalAudio|PlayerFooter|PlayButton|itemPages)'],
  share: ['services/share/', 'components/share/Share(Popup|Tiles)'],
  purchase: ['services/(purchase/(?!proofs)|training/|live/(contexts|room))', 'components/pay/Pay(Sheet|Form|Methods)'],
  submission: [
    'composables/(detectNewRow|useCancelableTask|useDraft|useLeaveGuard|useSubmission|useTextSubmission)',
    'services/attempts',
  ],
  fields: ['components/form/(FormRow|PickField|TextField|TickMark|choices|text|useFormRow|useTextInput)\\.'],
  list: ['components/list/(PagedList|RowCard|MetaLine|useVirtualRows)'],
  posts: ['services/posts/', 'components/posts/'],
}

const rows = Object.entries(SHARED).map(([name, paths]) => ({
  name,
  test: new RegExp(`/src/(${paths.join('|')})`),
}))

/** Each family of endpoints stays a file of its own, or whoever calls one would load the row that came first. */
const family = (id: string) => /\/src\/apis\/(?!campaign|share)(\w+)\.ts$/.exec(id)?.[1] ?? null

/** The shell comes before all rows, so that none of them takes in what the start needs. */
export const chunks = [
  { name: 'shell', tags: ['$initial' as const] },
  { name: family, debugName: 'endpoints' },
  ...rows,
]
