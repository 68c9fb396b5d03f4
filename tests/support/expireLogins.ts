import type { Database } from '../../server/core/database.ts'
import { getUsers } from '../../server/core/users.ts'

/** Makes the server reject all current logins, as if they had expired. The app learns of it from its next request. */
export const expireLogins = ({ db }: { db: Database }) => getUsers(db).tokens.clear()
