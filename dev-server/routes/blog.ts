/*
 * Serves news items, either as a filtered, sorted and paged list or singly by id.
 */
import { type Api, ok } from '../api.ts';
import { getById } from '../lists.ts';
import { paginate, sortByQuery } from '../paging.ts';

const schema = {
  filter: ['tags', 'locale', 'status', 'is_critical'],
  include: ['author'],
};

export function addBlogRoutes(api: Api) {
  api.on(
    'GET',
    '/api/v3/core/blog',
    { ...schema, query: ['page', 'per_page'], sort: ['updated_at'] },
    ({ data, query }) => {
      const { tags, status, is_critical } = query.filter;
      // A filter that is left out lets every item through. Filter values are text, so `status` and
      // `is_critical` are converted before the comparison: a stored `true` matches 'true'.
      const found = data.blogs.filter(
        (each) =>
          (!tags || each.tags.includes(tags)) &&
          (!status || String(each.status) === status) &&
          (!is_critical || String(each.is_critical) === is_critical),
      );
      const { items, meta } = paginate(sortByQuery(found, query), query);
      return ok({ items }, { meta });
    },
  );
  api.on('GET', '/api/v3/core/blog/:id', schema, ({ data, params }) => {
    return ok({ item: getById(data.blogs, Number(params.id), 'news item') });
  });
}
