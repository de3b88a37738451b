import { AppStore } from '@/core/appStore';
import { ApiEndpoints } from '@/core/endpoints';
import { authorised } from '../authorised';
import { parsed } from '../parsed';

/** News are written for customers or for interpreters. */
const forRole = () =>
  `filter[tags]=${AppStore.getState().user.isCustomer ? 'customer' : 'translator'}`;

export const BlogService = {
  blog: parsed(async (id: number | string) => {
    const { data } = await authorised.get(
      `${ApiEndpoints.blogs}/${encodeURIComponent(id)}?${forRole()}&filter[status]=2&include=author`,
    );
    return data.data.item;
  }),
};
