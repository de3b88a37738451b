import { Box } from './Box';
import { conveyedOf } from './conveyed';
import { FileRow } from './FileRow';
import type { Section } from './props';

/** The files that belong to the message to be passed on. */
export const ConveyFilesCard: Section = ({ details, actions }) => {
  const files = conveyedOf(details)?.files;
  return files?.length ? (
    <Box>
      {files.map((file) => (
        <FileRow key={file.id} file={file} actions={actions} />
      ))}
    </Box>
  ) : null;
};
