/** An order in which the user can sort the messages about a lesson. */
export interface BoardSort {
  text: string
  /** The server's code for the order of posts. */
  postOrder: number
  /** The server's name for the order of the messages in a `MessageBoard`. */
  messageOrder: 'recommend' | 'asc' | 'desc'
}

export const boardSorts: readonly BoardSort[] = [
  { text: '精选', postOrder: 3, messageOrder: 'recommend' },
  { text: '正序', postOrder: 1, messageOrder: 'asc' },
  { text: '倒序', postOrder: 2, messageOrder: 'desc' },
]

export const DEFAULT_SORT = boardSorts[0]
