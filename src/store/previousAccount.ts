/**
 * The account that this user had before they changed to another account of their own. Drafts that they began under the
 * previous account are still theirs.
 */
let previousAccountId: number | undefined

export const getPreviousAccountId = () => previousAccountId

export function setPreviousAccountId(id?: number) {
  previousAccountId = id
}
