/**
 * What pages use together comes in one file: eighty small ones cost a cheap phone more than their bytes.
 * A file belongs to the first row that names it, or that needs it.
 */
const SHARED: Record<string, string[]> = {
  // With the first page.
  common: [
    'habits/',
    'store/(player|permissions)',
    'services/(content|homeFeed|homeLinks|links|promotion|live/address)',
    'platform/(camera|miniProgram|runtime)',
    'apis/(endpoint|start|listening)',
    'features/home/',
    'utils/numbers',
    'components/(CloseButton|LoadFailed|RecordView|EmptyState|Cover|player/PlaySign|furniture/openBanner)',
  ],
  kit: [
    'components/(Avatar|Badge|Cards|Popup|RecordPage|prompts/(Dialog|Overlay)\\.|tabs/)',
    'components/form/(FixedBar|InfoRow|RowGroup)',
    'services/(phone|wayOut|campaign|studyTime)\\.',
    'platform/keyboard',
    'utils/(emoji|html|phone|prices|shorten|text|versions)\\.',
  ],
  player: ['components/player/(GlobalAudio|PlayerRoom|PlayButton|places)'],
  share: ['services/share/', 'components/share/Share(Popup|Tiles)'],
  purchase: ['services/(purchase/|training/|live/(contexts|room))', 'components/pay/Pay(Sheet|Form|Methods)'],
  fields: ['components/form/(FormRow|PickField|TextField|TickMark|choices|row|text|useTyping)\\.'],
  list: ['components/list/'],
  posts: ['services/posts/', 'components/posts/'],
}

const [first, ...later] = Object.entries(SHARED).map(([name, paths]) => ({
  name,
  test: new RegExp(`/src/(${paths.join('|')})`),
}))

/** Each family of endpoints stays a file of its own, or whoever calls one would load the row that came first. */
const family = (id: string) => /\/src\/apis\/(?!campaign|share)(\w+)\.ts$/.exec(id)?.[1] ?? null

/** The shell comes before all rows, so that none of them takes in what the start needs. */
export const chunks = [
  { name: 'shell', tags: ['$initial' as const] },
  first,
  { name: family, debugName: 'endpoints' },
  ...later,
]
