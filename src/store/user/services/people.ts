import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';
import type { Id } from '../records';
import { storedAccount } from '../../session/storedAccount';

type Person = { id: number; name: string; [field: string]: any };

export const people = {
  /** The current customer's department with everybody who books for it. */
  departmentCustomers: parsed(async (): Promise<{ customers: Person[]; [field: string]: any }> => {
    const { customer_data } = await storedAccount();
    const department = `${ApiEndpoints.departments}/${pathSegment(customer_data.department_id)}`;
    return (await authorised.get(`${department}?include=customers`)).data.data.department;
  }),

  getUsersDepartCustomers: async (departmentId: Id): Promise<Person[]> =>
    (await authorised.get(ApiEndpoints.usersDepartmentCustomers(departmentId))).data.data,

  blockTranslator: parsed(
    async (request: Record<string, unknown>) =>
      (await authorised.post(ApiEndpoints.blocklistedUsers, request)).data,
  ),
  /** Takes the id of the entry in the list, not the interpreter's. */
  unBlockTranslator: parsed(
    async (id: Id) =>
      (await authorised.delete(`${ApiEndpoints.blocklistedUsers}/${pathSegment(id)}`)).data,
  ),
};
