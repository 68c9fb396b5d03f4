import type { Database } from '../../server/core/database.ts'
import { getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import { platformColumns } from '../../server/database/lessons/columns.ts'
import { grantColumn } from '../../server/database/membership/ownership.ts'

/** Gives the user all columns that the membership includes, so that the user can become a member for free. */
export function addPlatformColumns(db: Database, user: SeedUserKey) {
  const { userId } = getSeedUser(db, user)
  for (const { id } of platformColumns) grantColumn(db, userId, id)
}
