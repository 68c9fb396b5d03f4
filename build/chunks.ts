/**
 * Defines which source files the build combines into one file, called a chunk. Without this, each module that several pages use
 * would become a file of its own. A page would then load dozens of small files, which takes a cheap phone longer than a few
 * larger ones.
 *
 * A chunk also contains everything that its modules import, unless an earlier chunk has it. So the order matters.
 */

const SUBMISSION_COMPOSABLES =
  'submission/|textSubmission/|createNewRowCheck|useCancelableTask|useDraft|useLeaveGuard|useSubmission|useTextSubmission'

/** The paths are regular expressions for the start of a module's path in `src`. */
const SHARED_CHUNKS: Array<{ name: string; paths: string[] }> = [
  {
    // What nearly every page uses.
    name: 'shared',
    paths: [
      `composables/(?!index|${SUBMISSION_COMPOSABLES})`,
      'components/(Avatar|Badge|Cards|EmptyState|Popup|Request(Page|View)|prompts/(Dialog|Overlay)\\.|tabs/)',
      'components/form/(FixedBar|InfoRow|RowGroup)',
      'services/(phone|imagePreview|leavePage|campaign|studyTime)\\.',
      'platform/keyboard',
      'utils/(emoji|html|phone|prices|text|truncate|versions)\\.',
    ],
  },
  // Purchases use these two small modules, but so do other pages, which mustn't load the large chunk for purchases.
  { name: 'version', paths: ['services/update/onlineVersion'] },
  { name: 'handovers', paths: ['services/(handovers|paidFlags)\\.'] },
  { name: 'player', paths: ['components/player/(GlobalAudio|PlayerFooter|PlayButton|itemPages)'] },
  { name: 'share', paths: ['services/share/', 'components/share/Share(Popup|Tiles)'] },
  {
    name: 'purchase',
    paths: ['services/(purchase/(?!proofs)|training/|live/(contexts|room))', 'components/pay/Pay(Sheet|Form|Methods)'],
  },
  { name: 'submission', paths: [`composables/(${SUBMISSION_COMPOSABLES})`, 'services/attempts'] },
  {
    name: 'formFields',
    paths: ['components/form/(FormRow|PickField|TextField|TickMark|choices|text|useFormRow|useTextInput)\\.'],
  },
  { name: 'list', paths: ['components/list/(PagedList|RowCard|MetaLine|useVirtualRows)'] },
  { name: 'posts', paths: ['services/posts/', 'components/posts/'] },
]

/** Matches the files in `src/apis` that declare endpoints. `share.ts` belongs to a shared chunk. */
const ENDPOINTS_FILE = /\/src\/apis\/(?!share)(\w+)\.ts$/

export const chunks = [
  // Everything that the app needs to start. This chunk comes first, so that the others don't contain any of it.
  { name: 'shell', tags: ['$initial' as const] },
  // Each file with endpoints is a chunk of its own. Otherwise it would become a part of the first chunk that imports it, and a
  // page that only needs the endpoints would load that whole chunk.
  { name: (path: string) => ENDPOINTS_FILE.exec(path)?.[1] ?? null, debugName: 'endpoints' },
  ...SHARED_CHUNKS.map(({ name, paths }) => ({ name, test: new RegExp(`/src/(${paths.join('|')})`) })),
]
